-- Mei trains by herself on the same road.
enter_lobby("mei")
device{power = 170, cadence = 90}
pair_trainer()
call("WorkoutRide", "BeginBuiltIn", "easy_spin")
begin_workout()
run_for(60)

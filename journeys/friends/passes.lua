-- Mei rides the harbour's road in its own world, and passes who rides it on film.
enter_lobby("mei")
device{power = 280, cadence = 92}
pair_trainer()
check(fetch_route("route_harbour").outcome == "done", "the route is here")
ride_at_once("route_harbour")
watch(false)
run_for(150)

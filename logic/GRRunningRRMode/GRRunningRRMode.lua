-- The rules of a running race among friends. They come with the group rides.
GRRunningRRMode = {}

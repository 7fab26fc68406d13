-- The rules of a running time trial among friends. They come with the group rides.
GRRunningTTMode = {}

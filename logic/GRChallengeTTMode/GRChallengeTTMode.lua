-- The rules of a time trial by bike among friends. They come with the group rides.
GRChallengeTTMode = {}

// Only gives the precompiled headers a file to be built with.

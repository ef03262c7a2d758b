# Debian 12 and 13 both have clang 19 under this name, later ones a newer one as clang++.
find_program(CMAKE_CXX_COMPILER NAMES clang++-19 clang++ REQUIRED)

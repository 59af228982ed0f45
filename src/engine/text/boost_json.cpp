// The JSON library's own definitions; this is the one file that has them.
#include <boost/json/src.hpp>

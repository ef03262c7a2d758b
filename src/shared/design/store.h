#pragma once

#include <boost/describe/enum.hpp>

namespace shared {

// The app store that an app comes from, and through which it sells.
enum class Store { Google, Apple };
BOOST_DESCRIBE_ENUM(Store, Google, Apple)

}  // namespace shared

#pragma once

#include <boost/describe/enum.hpp>

namespace shared {

// Where an app was bought, and where it sells for money.
enum class Store { Google, Apple };
BOOST_DESCRIBE_ENUM(Store, Google, Apple)

}  // namespace shared

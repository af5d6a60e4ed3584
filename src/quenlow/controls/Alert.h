#pragma once

#include "controls/MessageBox.h"

namespace Quenlow {

/// A message that can't be overlooked: everything below it turns red.
class Alert : public MessageBox {};

}

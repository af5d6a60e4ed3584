#pragma once

namespace Quenlow {

/// Which characters a text box takes from the keys, and which keys the on-screen keyboard has for it.
enum class TextBoxType { Alpha, Numeric, AlphaNumeric, Email, Full, Password };

/// When the letters of a text box are capitals by themselves.
enum class KeyboardAutoCaps { None, FirstLetter, FirstAfterSpace, FirstAfterPunctuation, CapsOnly, LowerOnly };

}

#pragma once

namespace Quenlow {

/// To which side the lines of a text go.
enum class TextJustify { Left, Right, Center };

/// Whether a text breaks into lines at its width.
enum class TextWrapping { Wrap, NoWrap };

}

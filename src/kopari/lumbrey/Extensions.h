#pragma once

#include "core/Ref.h"
#include "geometry/Rect.h"

#include <QString>

#include <algorithm>
#include <optional>
#include <vector>

namespace Quenlow {
class Button;
class DropList;
class FontDef;
class NativeSprite;
class ResourceFile;
class ScrollList;
class StringPreference;
class TextResource;
class XmlDocument;
}

namespace Lumbrey {

enum class HorizontalAlignment { Left, Center, Right };
enum class VerticalAlignment { Top, Center, Bottom };

/// Small things that the activity's pages often need.
struct Extensions {
    /// The largest scale at which something of that size fits into an area.
    static double GetScale(double width, double height, Quenlow::Size area);
    /// Scales a sprite to fit and lays it against the edges of an area, or into its middle. It only grows when it may.
    static void Place(Quenlow::NativeSprite& sprite, const Quenlow::Rect& bounds, HorizontalAlignment across,
                      VerticalAlignment down, bool upScale, std::optional<double> scale = {});

    /// Selects the row that reads so, or else the first. False when there is no such row.
    static bool Select(Quenlow::ScrollList& list, const QString& text);
    /// A setting whose value isn't in the list takes that of the first row.
    static bool Select(Quenlow::ScrollList& list, Quenlow::StringPreference& setting);
    /// Without such an entry nothing changes.
    static void Select(Quenlow::DropList& list, const QString& value);
    static void SetCaption(Quenlow::Button& button, const Quenlow::Ref<Quenlow::FontDef>& font,
                           const Quenlow::Ref<Quenlow::TextResource>& text, Quenlow::TextResource* help = nullptr);

    /// A packaged document; null, and a line in the error log, when there is none.
    static Quenlow::Ref<Quenlow::XmlDocument> GetXmlDocument(Quenlow::ResourceFile& file, const QString& folder,
                                                             const QString& filename);
    /// Orders things by what they read as.
    template <class T>
    static void Alphabetize(std::vector<Quenlow::Ref<T>>& list) {
        std::ranges::sort(
            list, [](const auto& a, const auto& b) { return a->ToString().localeAwareCompare(b->ToString()) < 0; });
    }
};

}

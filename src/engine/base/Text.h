// Puts values together into one text: Text("tile ", x, ",", y).
#pragma once

#include <concepts>
#include <string>
#include <string_view>

void AppendText(std::string& out, std::string_view value);
void AppendText(std::string& out, bool value);
void AppendText(std::string& out, long long value);
void AppendText(std::string& out, unsigned long long value);
void AppendText(std::string& out, double value);

template <class... Parts>
std::string Text(const Parts&... parts) {
    // The fold below appends the parts in the order of the arguments, each through the one branch
    // that its type selects at compile time.
    std::string out;
    auto append = [&out]<class Part>(const Part& part) {
        // Literals, std::string and views share this branch; a char pointer must not be null, as
        // string_view measures it.
        if constexpr (std::convertible_to<const Part&, std::string_view>) {
            AppendText(out, std::string_view(part));
        } else if constexpr (std::same_as<Part, char>) {
            // char and bool are integral too: without branches of their own, 'A' would come out as
            // 65 and true as 1.
            out += part;
        } else if constexpr (std::same_as<Part, bool>) {
            AppendText(out, part);
        } else if constexpr (std::floating_point<Part>) {
            AppendText(out, static_cast<double>(part));
        } else if constexpr (std::signed_integral<Part>) {
            // Widened, because a plain int would fit several overloads equally well.
            AppendText(out, static_cast<long long>(part));
        } else {
            AppendText(out, static_cast<unsigned long long>(part));
        }
    };
    (append(parts), ...);
    return out;
}

// The result points into the given text and must not outlive it.
std::string_view Trimmed(std::string_view text);  // without the blanks and line ends around it
std::string ToLower(std::string_view text);       // Latin letters; keys and names have no others

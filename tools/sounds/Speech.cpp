/// Speaks the clips of a list: a line holds the clip's path, a tab, and its words. Words that are joined with others
/// while the program runs need the melody of a whole sentence; a third column then gives one, with the words to keep
/// in brackets ("It costs [5] cents."). It can also respell what the voice would mispronounce.
/// Usage: speech FESTIVAL VOICE.scm LIST.tsv ASSETS WORK

#include "Clip.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <future>
#include <iostream>
#include <iterator>
#include <memory>
#include <set>
#include <sstream>
#include <stdexcept>
#include <thread>

namespace fs = std::filesystem;
using namespace Sounds;

namespace {

constexpr double SpeechLoudness = 0.16;
constexpr size_t MostVoices = 4;

struct Line {
    std::string path;
    std::string sentence;
};

/// What is spoken, and which of its written words the clip keeps.
struct Part {
    std::string sentence;
    size_t skipped = 0;
    size_t count = 0;
};

struct Job {
    fs::path voice, assets, work;
    std::string festival;
};

size_t CountWords(const std::string& text) {
    std::istringstream words(text);
    return size_t(std::distance(std::istream_iterator<std::string>(words), {}));
}

Part FindPart(const std::string& sentence) {
    const size_t open = sentence.find('['), close = sentence.find(']');
    if (open == std::string::npos || close == std::string::npos || close < open)
        return {sentence, 0, CountWords(sentence)};
    const std::string before = sentence.substr(0, open), kept = sentence.substr(open + 1, close - open - 1);
    return {before + kept + sentence.substr(close + 1), CountWords(before), CountWords(kept)};
}

std::string WithPlainApostrophes(std::string text) {
    const std::string curved = "\u2019";
    for (size_t at; (at = text.find(curved)) != std::string::npos;)
        text.replace(at, curved.size(), "'");
    return text;
}

std::vector<Line> ReadList(const fs::path& file) {
    std::ifstream in(file);
    std::vector<Line> lines;
    std::set<std::string> paths;
    for (std::string text; std::getline(in, text);) {
        if (text.empty() || text.front() == '#')
            continue;
        std::istringstream columns(text);
        std::string path, words, sentence;
        std::getline(columns, path, '\t');
        std::getline(columns, words, '\t');
        std::getline(columns, sentence);
        if (CountWords(words) == 0 || !paths.insert(path).second)
            throw std::runtime_error(file.string() + ": no words, or a second line for " + path);
        lines.push_back({path, WithPlainApostrophes(sentence.empty() ? words : sentence)});
    }
    if (lines.empty())
        throw std::runtime_error(file.string() + " names no clips");
    return lines;
}

fs::path ClipFile(const Job& job, const std::string& path) {
    return job.assets / (path + ".flac");
}

/// A clip stays when it says the same sentence and is younger than the voice and this program.
bool IsCurrent(const Job& job, const Line& line, fs::file_time_type changed) {
    const fs::path file = ClipFile(job, line.path);
    return fs::exists(file) && fs::last_write_time(file) > changed && ReadNote(file) == line.sentence;
}

std::string Quoted(const std::string& text, const std::string& special) {
    std::string quoted = "\"";
    for (const char letter : text) {
        if (special.find(letter) != std::string::npos)
            quoted += '\\';
        quoted += letter;
    }
    return quoted + '"';
}

std::string SchemeText(const std::string& text) {
    return Quoted(text, "\\\"");
}
std::string ShellText(const std::string& text) {
    return Quoted(text, "\\\"$`");
}

void FinishClip(const Job& job, const Line& line, const fs::path& spoken, double from, double to) {
    Clip clip = ReadClip(spoken);
    fs::remove(spoken);
    const size_t end = std::min(clip.At(to), clip.samples.size());
    if (from < 0 || clip.At(from) >= end)
        throw std::runtime_error("the voice left out the words of " + line.path);
    clip.samples = {clip.samples.begin() + long(clip.At(from)), clip.samples.begin() + long(end)};
    TrimEnds(clip);
    SetLoudness(clip, SpeechLoudness);
    WriteFlac(ClipFile(job, line.path), clip, line.sentence);
}

/// One voice speaks its lines one after the other; each clip is finished while the next is being spoken.
void Speak(const Job& job, const std::vector<Line>& lines, size_t voice) {
    const auto recording = [&](size_t i) {
        return job.work / (std::to_string(voice) + "-" + std::to_string(i) + ".wav");
    };
    const fs::path script = job.work / (std::to_string(voice) + ".scm");
    {
        std::ofstream out(script);
        out << "(load " << SchemeText(job.voice) << ")\n";
        for (size_t i = 0; i < lines.size(); ++i) {
            const Part part = FindPart(lines[i].sentence);
            out << "(speak " << SchemeText(recording(i)) << ' ' << SchemeText(part.sentence) << ' ' << part.skipped
                << ' ' << part.count << ")\n";
        }
    }
    const std::string command = ShellText(job.festival) + " -b " + ShellText(script);
    const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), pclose);
    size_t done = 0;
    double from = 0, to = 0;
    while (output && done < lines.size() && std::fscanf(output.get(), " spoken %lf %lf", &from, &to) == 2) {
        FinishClip(job, lines[done], recording(done), from, to);
        ++done;
    }
    if (done < lines.size())
        throw std::runtime_error("the voice failed at " + lines[done].path);
    fs::remove(script);
}

void SpeakTogether(const Job& job, const std::vector<Line>& lines) {
    const size_t voices = std::clamp<size_t>(std::thread::hardware_concurrency(), 1, MostVoices);
    std::vector<std::vector<Line>> shares(std::min(voices, lines.size()));
    for (size_t i = 0; i < lines.size(); ++i)
        shares[i % shares.size()].push_back(lines[i]);
    std::vector<std::future<void>> running;
    for (size_t i = 0; i < shares.size(); ++i)
        running.push_back(std::async(std::launch::async, Speak, job, shares[i], i));
    for (std::future<void>& share : running)
        share.get();
}

/// Clips that a former list named and this one doesn't would hide that something still asks for them.
void RemoveForgotten(const Job& job, const std::vector<Line>& lines) {
    const fs::path known = job.work / "clips.txt";
    std::set<std::string> forgotten;
    std::ifstream in(known);
    for (std::string path; std::getline(in, path);)
        forgotten.insert(path);
    for (const Line& line : lines)
        forgotten.erase(line.path);
    for (const std::string& path : forgotten)
        fs::remove(ClipFile(job, path));
    std::ofstream out(known);
    for (const Line& line : lines)
        out << line.path << '\n';
}

}

int main(int argc, char** argv) try {
    if (argc != 6) {
        std::cerr << "usage: speech FESTIVAL VOICE.scm LIST.tsv ASSETS WORK\n";
        return 2;
    }
    const Job job{argv[2], argv[4], argv[5], argv[1]};
    fs::create_directories(job.work);
    std::vector<Line> lines = ReadList(argv[3]);
    RemoveForgotten(job, lines);
    const fs::file_time_type changed = std::max(fs::last_write_time(job.voice), fs::last_write_time(argv[0]));
    std::erase_if(lines, [&](const Line& line) { return IsCurrent(job, line, changed); });
    SpeakTogether(job, lines);
    std::cout << lines.size() << " clips spoken\n";
    return 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}

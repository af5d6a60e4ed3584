#!/usr/bin/env python3
"""Speaks the lines of assets/speech.tsv whose clip is missing or says something else by now, and removes clips that
have no line any more. assets/README.md tells what to install.

    tools/speech/speak.py kokoro-v1.0.onnx voices-v1.0.bin
"""
import json
import re
import sys
from importlib.resources import files

import numpy as np
import soundfile
from kokoro_onnx import Kokoro

from clips import clip_file, differences

VOICE, SPEED, LOUDNESS = "af_heart", 0.9, 0.16
FRAME = 120  # samples: 5 ms
FADE = 72  # samples: 3 ms
EARLIER = 0.065  # seconds by which a sound is heard before the time that the model tells
ROUNDED_ABOVE, LOUDEST = 0.8, 0.98

# What the dictionary lacks or says otherwise, in its alphabet.
SOUNDS = {
    "kopari": "kOpˈɑɹi", "lumbrey": "lˈʌmbɹi", "quenlow": "kwˈɛnlO", "tezzaro": "təzˈɑɹO", "tolvanne": "tɑlvˈæn",
    "velloro": "vəlˈɔɹO",
    "a": "ɐ", "an": "ɐn", "close": "klˈOz", "eyelashes": "ˈIlˌæʃᵻz", "fries": "fɹˈIz", "goatee": "ɡOtˈi", "her": "hˈɜɹ",
    "his": "hˈɪz", "insert": "ɪnsˈɜɹt", "invalid": "ɪnvˈælɪd", "lightbulb": "lˈItbˌʌlb", "ninety": "nˈInti",
    "selected": "səlˈɛktᵻd", "that's": "ðˈæts", "the": "ðə", "to": "tə", "z": "zˈi",
}
DICTIONARY = {}
for name in "us_silver", "us_gold":
    DICTIONARY |= json.loads((files("misaki") / f"data/{name}.json").read_text("utf8"))


def sounds_of_word(word):
    spellings = word, word.capitalize(), word.upper()
    found = SOUNDS.get(word) or next(filter(None, map(DICTIONARY.get, spellings)), None)
    if found:
        return found["DEFAULT"] if isinstance(found, dict) else found
    if word.endswith("s") and len(word) > 1:
        stem = sounds_of_word(word[:-1].rstrip("'"))
        return stem + ("ᵻz" if stem[-1] in "szʃʒʧʤ" else "s" if stem[-1] in "ptkfθ" else "z")
    sys.exit(f"The dictionary lacks “{word}”: write it in other words, or add its sounds to SOUNDS in {__file__}.")


def sounds_of(sentence):
    """The sentence in the voice's alphabet, with its punctuation and brackets."""
    parts = re.findall(r"[\w']+|[^\w\s-]", sentence.lower().replace("’", "'"))
    text = " ".join(sounds_of_word(part) if part[0].isalnum() else part for part in parts).replace("ɾ", "T")
    text = re.sub(r" (?=[.,:!?…\]])|(?<=\[) ", "", text)
    return re.sub("ðə(?= [ˈˌ]?[AIOWæɑɔəɛɪiuʌ])", "ði", text)


def speak(voice, sentence):
    """The part of the sentence in brackets, cut out where it is quietest beside it."""
    text = sounds_of(sentence)
    first, last = text.index("["), text.index("]") - 2
    text = text.replace("[", "").replace("]", "")
    samples, rate, timings = voice.create_timed(text, VOICE, SPEED, is_phonemes=True, trim=False, sentence_pause=0,
                                                clause_pause=0)
    levels = loudness(brightened(samples))

    def quietest_between(sound, next_sound):
        begin = int((timings[sound].end - EARLIER) * rate / FRAME)
        end = int((timings[next_sound].start - EARLIER) * rate / FRAME)
        begin = max(begin - 12, 0)
        return (begin + int(levels[begin:end].argmin())) * FRAME

    spoken = [i for i, sound in enumerate(text) if sound.isalpha()]
    before, after = [i for i in spoken if i < first], [i for i in spoken if i > last]
    begin = quietest_between(before[-1], first) if before else 0
    end = quietest_between(last, after[0]) if after else len(samples)
    return finished(samples[begin:end]), rate


def loudness(samples):
    """Of each frame."""
    frames = np.resize(samples, (len(samples) // FRAME, FRAME))
    return np.sqrt((frames ** 2).mean(1))


def brightened(samples):
    """With high sounds as strong as low ones, so that an "s" or "f" counts as speech."""
    return np.append(samples[:1], samples[1:] - 0.95 * samples[:-1])


def finished(samples):
    """Without silence around it, faded in and out, and as loud as every other clip."""
    levels = loudness(brightened(samples))
    audible = np.flatnonzero(levels > 0.01 * levels.max())
    samples = samples[audible[0] * FRAME:(audible[-1] + 1) * FRAME]
    from_edge = np.minimum(np.arange(len(samples)), np.arange(len(samples))[::-1])
    samples = np.pad(samples * np.minimum(from_edge / FADE, 1), 2 * FRAME)
    levels = loudness(samples)
    samples = samples * (LOUDNESS / np.sqrt((levels[levels > 0.1 * levels.max()] ** 2).mean()))
    return with_round_peaks(samples)


def with_round_peaks(samples):
    """Quiet samples stay as they are; loud ones bend towards full scale, which they never reach."""
    size, room = np.abs(samples), LOUDEST - ROUNDED_ABOVE
    rounded = np.sign(samples) * (ROUNDED_ABOVE + room * np.tanh((size - ROUNDED_ABOVE) / room))
    return np.where(size < ROUNDED_ABOVE, samples, rounded)


def save(file, samples, rate, sentence):
    file.parent.mkdir(parents=True, exist_ok=True)
    with soundfile.SoundFile(file, "w", rate, 1, "VORBIS", format="OGG") as clip:
        clip.comment = sentence
        clip.write(samples)


def main(model, voices):
    voice = Kokoro(model, voices)
    if not voice.has_timings:
        sys.exit(f"{model} doesn't tell how long each sound lasts: take a newer one.")
    for path, sentence in differences().items():
        print(path)
        if sentence:
            save(clip_file(path), *speak(voice, sentence), sentence)
        else:
            clip_file(path).unlink()


if __name__ == "__main__":
    if len(sys.argv) != 3:
        sys.exit(__doc__)
    main(*sys.argv[1:])

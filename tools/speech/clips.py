#!/usr/bin/env python3
"""Compares the clips in assets/ with the lines of assets/speech.tsv, and fails when they differ."""
import re
import sys
from pathlib import Path

ASSETS = Path(__file__).resolve().parents[2] / "assets"
LINE = re.compile(r"(?P<path>[^\t]+)\t(?P<words>[^\t]+)(\t(?P<sentence>[^\t]*\[[^\t]+\][^\t]*))?")


def clip_file(path):
    return ASSETS / f"{path}.ogg"


def sentences():
    """The sentence from which each clip is cut, by the clip's path. The clip keeps what stands in brackets."""
    found = {}
    for line in (ASSETS / "speech.tsv").read_text("utf8").splitlines():
        if not line or line.startswith("#"):
            continue
        parts = LINE.fullmatch(line)
        if not parts or parts["path"] in found:
            sys.exit(f"assets/speech.tsv has a broken line, or a second one for the same clip: {line}")
        found[parts["path"]] = parts["sentence"] or by_itself(parts["words"])
    return found


def by_itself(words):
    """A short word without a sentence around it would get a stray sound in front."""
    return f"It says: [{words}]" + ("" if words[-1] in ".!?…" else ".")


def spoken_in(file):
    """The sentence from which a clip was cut. It is the comment of the Ogg file: plain text, its length before it."""
    start = file.read_bytes()[:4096]
    name = b"COMMENT="
    begin = start.find(name)
    if begin < 4:
        return ""
    length = int.from_bytes(start[begin - 4:begin], "little")
    return start[begin + len(name):begin + length].decode("utf8")


def differences():
    """The paths of all clips that aren't what the list says, each with its sentence, or None if no line names it."""
    wanted = sentences()
    present = {file.relative_to(ASSETS).as_posix().removesuffix(".ogg"): spoken_in(file)
               for file in ASSETS.rglob("*.ogg")}
    return {path: wanted.get(path) for path in sorted(wanted | present) if wanted.get(path) != present.get(path)}


def main():
    found = differences()
    for path, sentence in found.items():
        print(f"{path}: " + (f"no clip says “{sentence}”" if sentence else "no line in speech.tsv has this clip"))
    if found:
        sys.exit("Mend it with: tools/speech/speak.py kokoro-v1.0.onnx voices-v1.0.bin\n"
                 "assets/README.md tells where these two files come from.")


if __name__ == "__main__":
    main()

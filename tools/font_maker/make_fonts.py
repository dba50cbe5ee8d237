#!/usr/bin/env python3
"""Makes assets/fonts/*.ttf from the web font files of Baloo Bhaijaan 2.

    npm pack @fontsource/baloo-bhaijaan-2 && tar xf fontsource-*.tgz
    tools/font_maker/make_fonts.py package/files assets/fonts

The published font is cut into one file per script and reaches its joined Arabic letters only through
substitution tables. Our texts arrive joined, as U+FE80 to U+FEFC, so every weight becomes one file whose
character map holds these code points beside Latin. Needs the packages python3-fonttools and python3-brotli.
"""
import sys
import tempfile
import unicodedata
from pathlib import Path

from fontTools.merge import Merger
from fontTools.ttLib import TTFont

WEIGHTS = {400: "Regular", 500: "Medium", 600: "SemiBold", 700: "Bold", 800: "ExtraBold"}
SCRIPTS = ["latin", "latin-ext", "arabic"]
JOINED_FORMS = range(0xFE80, 0xFEFD)
FEATURES = {"<isolated>": None, "<initial>": "init", "<medial>": "medi", "<final>": "fina"}
LAYOUT_TABLES = ["GSUB", "GPOS", "GDEF", "STAT", "gasp", "prep"]


def substitutions(font, feature):
    """What a feature replaces: glyph -> glyph, or for ligatures (glyph, glyph) -> glyph."""
    table = font["GSUB"].table
    result = {}
    for record in table.FeatureList.FeatureRecord:
        if record.FeatureTag != feature:
            continue
        for index in record.Feature.LookupListIndex:
            for subtable in table.LookupList.Lookup[index].SubTable:
                result.update(getattr(subtable, "mapping", {}))
                for first, ligatures in getattr(subtable, "ligatures", {}).items():
                    result.update({(first, *ligature.Component): ligature.LigGlyph for ligature in ligatures})
    return result


def glyph_of_form(code_point, characters, features):
    """The glyph that a shaper would draw for one joined form; lam with alef is a ligature."""
    form, *letters = unicodedata.decomposition(chr(code_point)).split()
    glyphs = [characters[int(letter, 16)] for letter in letters]
    if len(glyphs) == 1:
        feature = FEATURES[form]
        return features[feature].get(glyphs[0], glyphs[0]) if feature else glyphs[0]
    lam, alef = glyphs
    lam = features["medi" if form == "<final>" else "init"].get(lam, lam)
    return features["rlig"][lam, features["fina"].get(alef, alef)]


def add_joined_forms(font):
    features = {name: substitutions(font, name) for name in ("init", "medi", "fina", "rlig")}
    characters = font.getBestCmap()
    forms = {code_point: glyph_of_form(code_point, characters, features) for code_point in JOINED_FORMS}
    for table in font["cmap"].tables:
        if table.isUnicode():
            table.cmap.update(forms)


def make(weight, source, target):
    with tempfile.TemporaryDirectory() as folder:
        parts = []
        for script in SCRIPTS:
            font = TTFont(source / f"baloo-bhaijaan-2-{script}-{weight}-normal.woff2")
            if script == "arabic":
                add_joined_forms(font)
            for table in LAYOUT_TABLES:
                if table in font:
                    del font[table]
            font.flavor = None
            parts.append(f"{folder}/{script}.ttf")
            font.save(parts[-1])
        merged = Merger().merge(parts)
        missing = [hex(c) for c in JOINED_FORMS if c not in merged.getBestCmap()]
        if missing:
            sys.exit(f"weight {weight} lacks {missing}")
        merged.save(target / f"BalooBhaijaan2-{WEIGHTS[weight]}.ttf")


if __name__ == "__main__":
    if len(sys.argv) != 3:
        sys.exit(__doc__)
    for each in WEIGHTS:
        make(each, Path(sys.argv[1]), Path(sys.argv[2]))

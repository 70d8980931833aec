"""Copies the lettering to Fonts/."""
import shutil
from pathlib import Path

SYSTEM = Path('/usr/share/fonts/truetype')
FILES = ['averia-gwf/AveriaSerifGWF-Bold.ttf', 'averia-gwf/AveriaSansGWF-Regular.ttf', 'dejavu/DejaVuSerif-Bold.ttf', 'dejavu/DejaVuSans.ttf', 'wqy/wqy-microhei.ttc']


def build(folder):
    for file in FILES:
        source, target = SYSTEM / file, folder / 'Fonts' / Path(file).name
        if source.exists() and not target.exists():
            target.parent.mkdir(parents=True, exist_ok=True)
            shutil.copyfile(source, target)

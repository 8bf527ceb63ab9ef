#!/usr/bin/env bash
# Speaks the commentator's words, and the names of all footballers, into data/narrator/english/. Run it after a change of
# data/narrator/words.csv. Needs the packages flite, sox and opus-tools.
set -euo pipefail
cd "$(dirname "$0")/.."
voice=data/narrator/english
mkdir -p $voice/player

say() {   # FILE TEXT: without silence round it. What ends with "!" excites him
    local stretch=1.1 pitch=125
    [[ $2 = *! ]] && stretch=1.35 pitch=160
    flite -voice rms --setf duration_stretch=$stretch --setf int_f0_target_mean=$pitch --setf int_f0_target_stddev=30 -t "$2" -o "$spoken"
    sox -D "$spoken" "$trimmed" silence 1 0.01 0.5% reverse silence 1 0.01 0.5% reverse rate 24k norm -3
    opusenc --quiet --serial 1 --bitrate 20 "$trimmed" "$1"
}
spoken=$(mktemp --suffix=.wav) trimmed=$(mktemp --suffix=.wav)
trap 'rm "$spoken" "$trimmed"' EXIT

tail -n +4 data/narrator/words.csv | while IFS=$'\t' read -r id text; do say "$voice/$id.ogg" "$text"; done
# A name's number is the footballer's, and two digits for the tone.
tail -n +4 data/config/lobby/footballers.csv | while IFS=$'\t' read -r id _ name _; do say "$voice/player/${id}01.ogg" "$name"; done

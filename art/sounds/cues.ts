/*
 * Holds the recipes for short sounds, keyed by the file each belongs to. A recipe is a function,
 * so nothing is built until it is called, and each call starts from a fresh `Take`. Layers are
 * added to that take by start time, with an optional level, and `inRoom` comes last where it is
 * used, after all the layers are in.
 */
import { bell, breath, crunch, drum, gong, marimba, pitch, pluck, slide } from './instruments'
import { Take } from './take'

/**
 * Step i begins at `start + i * step`. Notes joined by a plus sound together, and a dot is a rest
 * that still takes up its step.
 */
const chord = (take: Take, notes: string, start: number, step: number, level = 0.6) =>
  take.play(notes, i => start + i * step, marimba, level)

/** Short sounds by their files; each is a take in the same room. */
export const cues: Record<string, { take: () => Take; peak?: number }> = {
  'ri-ded-aziri/audio/click': {
    take: () => new Take(0.06).add(0, marimba(pitch('E6'), 0.06)).add(0, marimba(pitch('B6'), 0.04), 0.4),
  },
  // The last of five seconds begins at 5.5, since playback enters where the round stands.
  'ri-ded-aziri/audio/countdown': {
    // The notes fall at 5.5, 6.5, 7.5, 8.5 and 9.5, each with a pluck two octaves lower. The bell
    // at 10.5 lasts half a second and so ends with the take at 11.
    take: () =>
      chord(new Take(11), 'A5 B5 C6 D6 E6', 5.5, 1, 0.8)
        .play(
          'A3 B3 C4 D4 E4',
          i => 5.5 + i,
          f => pluck(f, 0.3, 0.975),
          0.7,
        )
        .add(10.5, bell(pitch('A5'), 0.5), 1)
        .inRoom(0.15),
  },
  'ri-ded-aziri/audio/door-close': {
    // Three moments: a breath at once, two drums together at 0.12, and a lighter double click at
    // 0.46 and 0.54.
    take: () =>
      new Take(0.9)
        .add(0, breath(0.16, 300, 160, 0.8), 0.5)
        .add(0.12, drum(62, 0.5), 1.2)
        .add(0.12, drum(118, 0.25, 0.4), 0.6)
        .add(0.46, marimba(pitch('D5'), 0.08), 0.35)
        .add(0.54, drum(210, 0.12, 0.5), 0.6)
        .add(0.54, marimba(pitch('G5'), 0.14), 0.3)
        .inRoom(0.3),
  },
  'ri-ded-aziri/audio/kill-room': {
    take: () =>
      new Take(1.2).add(0, drum(46, 1.1), 1.3).add(0.02, crunch(0.5), 1.1).add(0.16, crunch(0.34), 0.7).inRoom(0.25),
  },
  // Both begin under `kill-room`, which needs the first moment for itself.
  'ri-ded-aziri/audio/avoid': {
    take: () =>
      chord(new Take(1.8), 'A4 C#5 E5 A5 C#6+E6', 0.32, 0.13)
        .add(0.3, breath(0.7, 700, 1800, 0.5), 0.25)
        .inRoom(),
  },
  'ri-ded-aziri/audio/killed': {
    // The second slide starts on C4, where the first ends, and at 0.72, just before the first is
    // over at 0.74. This way the fall has no gap.
    take: () =>
      new Take(1.6)
        .add(0.32, slide(pitch('E4'), pitch('C4'), 0.42), 0.8)
        .add(0.72, slide(pitch('C4'), pitch('F3'), 0.75), 0.8)
        .add(0.32, pluck(pitch('A3')), 0.5)
        .add(0.72, pluck(pitch('F3')), 0.5)
        .inRoom(),
  },
  'ri-ded-aziri/audio/ghost-attack': {
    take: () =>
      new Take(0.8)
        .add(0, breath(0.6, 260, 1500, 0.6, 0.3))
        .add(0.3, slide(190, 70, 0.45), 0.8)
        .inRoom(),
  },
  'ri-ded-aziri/audio/select-room': {
    // The note starts at 0.06, while the drum still sounds, and ends exactly with the take at 0.2.
    take: () => new Take(0.2).add(0, drum(190, 0.08, 0.5), 0.7).add(0.06, marimba(pitch('A5'), 0.14), 0.7),
  },
  // Three taps at once must not distort, so one stays far below full level.
  'voro-dur-odo-deru-dir/audio/button': {
    take: () => new Take(0.09).add(0, marimba(pitch('C6'), 0.09)).add(0, drum(260, 0.05), 0.4),
    peak: -12.5,
  },
  'voro-dur-odo-deru-dir/audio/result': {
    // The last chord is the eighth step, at 7 × 0.11 = 0.77, and the bell is set to the same time.
    // A new step length means moving the bell too.
    take: () =>
      chord(new Take(1.8), 'G4+C5 . G4+C5 G4+C5 C5+E5+G5 . . E5+G5+C6', 0, 0.11, 0.5)
        .play(
          'C3 . C3 C3 C3 . . C3',
          i => i * 0.11,
          f => pluck(f, 0.6),
          0.7,
        )
        .add(0.77, bell(pitch('C6'), 1), 0.3)
        .inRoom(),
  },
  'vedo-dov-ez-ar/audio/countdown': {
    take: () =>
      new Take(0.6)
        .add(0, marimba(pitch('A5'), 0.5))
        .add(0, pluck(pitch('A4'), 0.3), 0.6)
        .inRoom(0.12),
  },
  'rivaderozari-zudezozid/audio/attack': {
    take: () =>
      new Take(0.7)
        .add(0, gong(pitch('D3'), 0.7), 0.8)
        .add(0, breath(0.5, 500, 2600, 0.55), 1.1)
        .inRoom(),
  },
  'rivaderozari-zudezozid/audio/impact-thud': {
    take: () =>
      new Take(0.35)
        .add(0, drum(74, 0.3, 0.35))
        .add(0, breath(0.07, 900, 400, 0.1), 0.7)
        .inRoom(0.12),
  },
  'rivaderozari-zudezozid/audio/success': {
    // The last pair of notes comes at 0.1 + 4 × 0.13 = 0.62, together with the lowest drum.
    take: () =>
      chord(new Take(1.8), 'D5 F#5 A5 D6 F#6+A6', 0.1, 0.13)
        .add(0, drum(73, 0.5), 0.9)
        .add(0.26, drum(73, 0.4), 0.7)
        .add(0.62, drum(55, 0.8), 1)
        .inRoom(),
  },
  'rivaderozari-zudezozid/audio/failure': {
    // The first slide ends at 0.05 + 0.4 = 0.45 on D4. The second slide takes over there, with the
    // deeper drum beneath it.
    take: () =>
      new Take(1.4)
        .add(0, drum(73, 0.5), 0.8)
        .add(0.05, slide(pitch('F4'), pitch('D4'), 0.4), 0.7)
        .add(0.45, drum(49, 0.8), 1)
        .add(0.45, slide(pitch('D4'), pitch('A3'), 0.8), 0.7)
        .inRoom(),
  },
}

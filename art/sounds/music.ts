/*
 * Composes three looping pieces of music and hands them out under their file names as functions,
 * so nothing is rendered until one is called. A piece opens a looping Take of fixed length and
 * derives its step from that length, so that the written bars fill it exactly. It then lays parts
 * over each other: play turns words into notes through an instrument, and add places single
 * sounds. The room comes last, because its echoes are computed from what the two channels already
 * hold.
 */
import { breath, drum, gong, marimba, pitch, pluck } from './instruments'
import { Take } from './take'

/** Tiptoe through the sweet factory: twelve bars in A minor, a clock far away. */
const tiptoe = () => {
  // Notes that ring past 32 seconds wrap to the start, so the seam of the loop has no gap.
  const take = new Take(32, true)
  // Twelve bars of eight eighths make 96 steps of a third of a second; a bar more or less in the
  // parts needs another divisor here.
  const eighth = 32 / 96
  const straight = (i: number) => i * eighth
  take.play(
    `A2 . . E3 . . A2 . | A2 . . E3 . . G#2 . | D3 . . A3 . . D3 . | A2 . . E3 . . A2 .
     F2 . . C3 . . F2 . | E2 . . B2 . . G#2 . | A2 . . E3 . . A2 . | A2 . G2 . F#2 . F2 .
     D3 . . A3 . . D3 . | A2 . . E3 . . A2 . | E2 . . B2 . . E3 . | E2 . F2 . F#2 . G#2 .`,
    straight,
    f => pluck(f, 0.6, 0.99),
    0.85,
    -0.2,
  )
  // Two notes joined by a plus fall on the same step. Rests are written out because a step's place
  // in the text is its time.
  take.play(
    `. . C4+E4 . . . C4+E4 . | . . C4+E4 . . . B3+E4 . | . . F4+A4 . . . F4+A4 . | . . C4+E4 . . . C4+E4 .
     . . C4+F4 . . . C4+F4 . | . . B3+D4 . . . B3+D4 . | . . C4+E4 . . . C4+E4 . | . . . . . . . .
     . . F4+A4 . . . F4+A4 . | . . C4+E4 . . . C4+E4 . | . . B3+D4 . . . G#3+D4 . | . . . . . . . .`,
    straight,
    f => pluck(f, 0.25, 0.975),
    0.34,
    0.35,
  )
  // The marimba is passed bare: play calls it with the frequency alone, so its own length of 1.1
  // seconds holds.
  take.play(
    `A4 . C5 . E5 D#5 E5 . | . . . . . . . . | F5 . E5 . D5 . A4 . | . . C5 B4 A4 . . .
     A4 . C5 . F5 E5 F5 . | E5 . D5 . B4 . G#4 . | A4 . . . E5 . . . | . . . . . . . .
     D5 . F5 . A5 G#5 A5 . | E5 . C5 . A4 . . . | G#4 . B4 . D5 . F5 . | E5 . . D#5 E5 . . .`,
    straight,
    marimba,
    0.52,
    0.15,
  )
  // The clock ticks on every second beat, four eighths or 1.33 seconds apart, high at beats 0, 4,
  // 8 and lower at 2, 6, 10.
  for (let beat = 0; beat < 48; beat += 2) take.add(beat * 2 * eighth, marimba(beat % 4 ? 1480 : 1760, 0.05), 0.07, 0.7)
  for (let bar = 0; bar < 12; bar += 4) take.add(bar * 8 * eighth, drum(55, 0.9), 0.35)
  return take.inRoom(0.3)
}

/** Noon at the sea: a blues with a bridge, brushes and a walking bass. */
const swing = () => {
  const take = new Take(40, true)
  // 22 bars of four beats make the 88, so the bass, the chords and the brushes below must all
  // cover 22 bars.
  const beat = 40 / 88
  // Turns eighths into swing: even steps fall on the beat, odd ones 0.66 of a beat later instead
  // of half. Step 3 comes at 1.66 beats, about 0.75 seconds.
  const swung = (i: number) => (Math.floor(i / 2) + (i % 2 ? 0.66 : 0)) * beat
  take.play(
    `C3 E3 G3 A3 | F3 A3 G3 F#3 | C3 E3 G3 A3 | C3 A#2 A2 G2 | F2 A2 C3 D3 | F3 D3 C3 G#2
     C3 E3 G3 E3 | A2 C#3 E3 C#3 | D3 F3 A3 F3 | G2 B2 D3 F3 | C3 E3 A2 C#3 | D3 F3 G2 B2
     F2 A2 C3 A2 | F2 A2 B2 D#3 | C3 E3 G3 E3 | A2 E3 C#3 A2 | D3 F#3 A3 F#3 | D3 C3 A2 F#2
     G2 B2 D3 B2 | G2 A2 A#2 B2 | C3 G2 A2 C#3 | D3 A2 G2 B2`,
    i => i * beat,
    f => pluck(f, 0.55, 0.993, 0.3),
    0.95,
    -0.15,
  )
  take.play(
    `. . E5 G5 . A5 G5 . | E5 . . C5 . D5 E5 . | . . E5 G5 . A5 C6 . | A5 . G5 . . . . .
     . . F5 A5 . C6 A5 . | F5 . . D5 . F5 G#5 . | G5 . E5 . C5 . . . | . . A4 C#5 E5 . G5 .
     F5 . . D5 . F5 A5 . | B5 . A5 G5 . F5 D5 . | E5 . G5 . E5 . C#5 . | D5 . F5 . B4 . . .
     A5 . . . . . C6 . | A5 . F5 . . . D#5 . | E5 . . . . . G5 . | E5 . C#5 . . . A4 .
     D5 . F#5 . A5 . C6 . | . . A5 . F#5 . D5 . | B4 . D5 . F5 . A5 . | G5 . . F5 D5 . B4 .
     C5 . E5 G5 . . E5 . | F5 . D5 . B4 . D5 .`,
    swung,
    marimba,
    0.58,
    0.2,
  )
  // One chord for each bar, twelve and then ten; the map below gives each bar its eight steps, so
  // a missing chord would leave the last bar without any.
  const chords = [
    'E4+A#4',
    'D#4+A4',
    'E4+A#4',
    'E4+A#4',
    'D#4+A4',
    'D#4+A4',
    'E4+B4',
    'C#4+G4',
    'F4+C5',
    'F4+B4',
    'E4+G4',
    'F4+B4',
  ].concat(['E4+A4', 'D#4+A4', 'E4+B4', 'C#4+G4', 'F#4+C5', 'F#4+C5', 'F4+B4', 'F4+B4', 'E4+G4', 'F4+B4'])
  take.play(
    chords.map((notes, bar) => (bar % 2 ? `. . . ${notes} . . ${notes} .` : `. ${notes} . . . ${notes} . .`)).join(' '),
    swung,
    f => pluck(f, 0.2, 0.98),
    0.3,
    0.5,
  )
  // Rendered once and added many times, which works because add only reads the sound it is given.
  const [sweep, flick, foot] = [breath(0.2, 3600, 5200, 0.2, 0.9), breath(0.09, 4600, 5400, 0.1, 0.9), drum(62, 0.25)]
  for (let i = 0; i < 88; i++) {
    take.add(i * beat, sweep, i % 2 ? 0.34 : 0.16, -0.4)
    // The light stroke shares the 0.66 of the swung melody, so both must change together.
    if (i % 2) take.add((i + 0.66) * beat, flick, 0.2, -0.4)
    if (i % 4 === 0) take.add(i * beat, foot, 0.4)
  }
  return take.inRoom(0.18)
}

/** Dusk on the roof: low drums under plucked strings. */
const duel = () => {
  const take = new Take(35, true)
  // Sixteen bars of sixteen steps fill the 35 seconds.
  const sixteenth = 35 / 256
  const straight = (i: number) => i * sixteenth
  const bars = (count: number, one: string) => Array.from({ length: count }, () => one).join(' ')
  const roll = 'D2 . . D2 . . D2 . D2 . D2 . D2 D2 D2 D2'
  // Seven bars and a roll make eight; played twice they fill the sixteen.
  const march = `${bars(7, 'D2 . . . . . D2 . . . D2 . . . . .')} ${roll}`
  take.play(`${march} ${march}`, straight, f => drum(f, 0.65, 0.2), 0.9)
  take.play(bars(16, '. . . . A2 . . . . . . . A2 . . A2'), straight, f => drum(f, 0.3, 0.5), 0.5, 0.3)
  take.play(bars(16, '. . A3 . . . A3 . . . A3 . . . A3 A3'), straight, f => drum(f, 0.09, 0.7), 0.16, -0.5)
  const ringing = (f: number) => pluck(f, 1.6, 0.9975, 0.6)
  // The strings are written in eighths, two sixteenths long, so their bars have eight steps
  // against the drums' sixteen. The last D4, step 124, starts at 33.9 seconds and rings for 1.6,
  // about half a second into the start of the loop.
  const eighth = (i: number) => i * 2 * sixteenth
  take.play(
    `D4 . . A3 C4 . D4 . | F4 . D4 . C4 . A3 . | D4 . . A3 C4 . D4 . | G4 . F4 . D4 . . .
     A4 . . G4 F4 . D4 . | C4 . D4 . F4 . G4 . | A4 . C5 . A4 G4 F4 . | D4 . . . . . . .
     D5 . . C5 A4 . G4 . | A4 . . . F4 . G4 . | A4 . . G4 F4 . D4 . | C4 . D4 . A3 . . .
     F4 . G4 . A4 . C5 . | D5 . C5 . A4 . G4 . | F4 . D4 . C4 . A3 . | D4 . A3 . D4 . . .`,
    eighth,
    ringing,
    0.85,
    -0.2,
  )
  take.play(
    `${bars(4, 'D3+A3 . . . . . D3 .')} ${bars(2, 'A#2+F3 . . . . . A#2 .')} ${bars(2, 'C3+G3 . . . . . C3 .')} ${bars(4, 'D3+A3 . . . . . D3 .')} ${bars(2, 'A#2+F3 . . . . . C3 .')} ${bars(2, 'D3+A3 . . . . . D3 .')}`,
    eighth,
    f => pluck(f, 1.2, 0.996, 0.35),
    0.42,
    0.25,
  )
  // 17.5 seconds is the first beat of the ninth bar, where the march begins again.
  take.add(0, gong(pitch('D2'), 3.5), 0.35).add(17.5, gong(pitch('D2'), 3.5), 0.25)
  return take.inRoom(0.26)
}

/** The loops by their files. */
export const music = {
  'ri-ded-aziri/audio/bgm': tiptoe,
  'vori-duva-vov-ezur/audio/bgm-jazz-160kbps': swing,
  'rivaderozari-zudezozid/audio/street-combat-bgm-160kbps': duel,
}

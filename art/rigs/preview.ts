import { writeFilms } from './films'

// tsx art/rigs/preview.ts [rig] [animation] [frames]: strips of frames, as the app's figures draw them.
const [name, animation, frames = '16'] = process.argv.slice(2)

writeFilms(Number(frames), name, animation).then(
  files => console.log(files.join('\n')),
  (error: Error) => {
    console.error(error.message)
    process.exitCode = 1
  },
)

import { spawn } from 'node:child_process'
import { once } from 'node:events'
import sharp from 'sharp'
import { rimOf } from './figure/colours.ts'

export const framesPerSecond = 20

interface Clip {
  file: string
  size: number
  frames: string[]
  /** The main colour of what moves. */
  colour: string
}

/** Writes drawings as a film with transparency. Drawn again it is the same file, byte by byte. */
export async function encode({ file, size, frames, colour }: Clip): Promise<void> {
  const input = `-f rawvideo -pix_fmt rgba -s ${size}x${size} -r ${framesPerSecond} -i -`
  const codec =
    '-c:v libvpx-vp9 -pix_fmt yuva420p -b:v 0 -crf 52 -deadline good -cpu-used 1 -g 200 -threads 1'
  const exact = '-fflags +bitexact -flags:v +bitexact -map_metadata -1'
  const ffmpeg = spawn('ffmpeg', [...`-y -loglevel error ${input} ${codec} ${exact}`.split(' '), file], {
    stdio: ['pipe', 'inherit', 'inherit'],
  })
  const ended = once(ffmpeg, 'close')
  for (const frame of frames) ffmpeg.stdin.write(await pixels(frame, size, colour))
  ffmpeg.stdin.end()
  const [code] = await ended
  if (code !== 0) throw new Error(`ffmpeg could not write ${file}.`)
}

async function pixels(drawing: string, size: number, colour: string): Promise<Buffer> {
  const raw = await sharp(Buffer.from(drawing)).resize(size, size).ensureAlpha().raw().toBuffer()
  // A film keeps less colour than light, so each edge takes on some of the colour behind it, seen or not.
  const rim = Buffer.from(`${rimOf(colour).slice(1)}00`, 'hex')
  for (let at = 0; at < raw.length; at += 4) if (raw[at + 3] === 0) rim.copy(raw, at)
  return raw
}

import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

interface Drawing {
  body: string
  height?: number
}

const read = (file: string) =>
  JSON.parse(readFileSync(`node_modules/@iconify-json/fluent-emoji-flat/${file}`, 'utf8'))

const svg = ({ body, height = 32 }: Drawing) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 ${height}">${body}</svg>`

/** Adds the sign by which characters such as "❤" become a picture. */
const asPicture = (emoji: string) =>
  emoji.replace(/(?!\p{Emoji_Presentation})\p{Emoji}(?!\p{Emoji_Modifier})/gu, '$&\uFE0F')

const codeOf = (emoji: string) => [...emoji].map((sign) => sign.codePointAt(0)?.toString(16)).join('-')

/** An SVG file for each emoji, by its code points: "2764-fe0f.svg" is a red heart. */
export function drawEmoji(): Map<string, string> {
  const { icons }: { icons: Record<string, Drawing> } = read('icons.json')
  const names: Record<string, string> = read('chars.json')
  const files = new Map<string, string>()
  const add = (emoji: string, picture: string) => {
    // Some programs leave the sign out.
    for (const spelling of [emoji, asPicture(emoji)]) files.set(`${codeOf(spelling)}.svg`, picture)
  }
  for (const [code, name] of Object.entries(names)) {
    const drawing = icons[name]
    if (!drawing) throw new Error(`The emoji "${name}" has no picture`)
    const emoji = String.fromCodePoint(...code.split('-').map((point) => Number.parseInt(point, 16)))
    add(emoji, svg(drawing))
    // The set has this hand in one direction only.
    if (emoji.startsWith('👈')) {
      const mirrored = `<g transform="matrix(-1 0 0 1 32 0)">${drawing.body}</g>`
      add(emoji.replace('👈', '👉'), svg({ body: mirrored }))
    }
  }
  return files
}

/** Puts the pictures of emoji beside the page: each system has characters of its own. */
export function emojiPictures(): Plugin {
  return {
    name: 'quenzo-emoji-pictures',
    configureServer({ middlewares }) {
      const files = drawEmoji()
      middlewares.use('/emoji', ({ url = '' }, response) => {
        const picture = files.get(url.slice(1))
        response.writeHead(picture ? 200 : 404, { 'content-type': 'image/svg+xml' }).end(picture)
      })
    },
    generateBundle() {
      for (const [file, source] of drawEmoji()) {
        this.emitFile({ type: 'asset', fileName: `emoji/${file}`, source })
      }
    },
  }
}

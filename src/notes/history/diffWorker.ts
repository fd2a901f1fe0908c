import { cleanupSemantic, makeDiff } from '@sanity/diff-match-patch'

interface DiffRequest {
  id: number
  before: string
  after: string
}

/** Seconds, after which the rest counts as changed. */
const timeout = 0.8

/** The private characters stand for figures here, so those of a text get others. */
const figure = /\d+(?:[.,:]\d+)*|[\uE000-\uF8FF]/g
const [firstSign, signCount] = [0xe000, 0xf8ff - 0xe000 + 1]

self.onmessage = ({ data: { id, before, after } }: MessageEvent<DiffRequest>) => {
  const figures = [...new Set(`${before}\n${after}`.match(figure))]
  const signs = new Map(figures.map((found, index) => [found, String.fromCharCode(firstSign + index)]))
  const isSpelled = figures.length <= signCount
  // Letter by letter, a changed price would show as one that never existed.
  const spell = (text: string) =>
    isSpelled ? text.replace(figure, (found) => signs.get(found) ?? found) : text
  const read = (text: string) =>
    isSpelled
      ? text.replace(/[\uE000-\uF8FF]/g, (sign) => figures[sign.charCodeAt(0) - firstSign] ?? sign)
      : text
  const runs = cleanupSemantic(makeDiff(spell(before), spell(after), { checkLines: true, timeout }))
  self.postMessage({ id, runs: runs.map(([kind, text]) => [kind, read(text)]) })
}

import { type Descendant, NodeApi, type Point, type SlateEditor } from 'platejs'
import { fnv1aHash } from '../../../contracts/notes/fnv1aHash.ts'
import { deviceStorage, parseList } from '../../../platform/deviceStorage.ts'
import { unparsedTexts } from '../longNotes/UnparsedText.ts'

/** Where people wrote last in a note. */
interface WrittenPlace {
  noteId: string
  /** The index of the block, or a negative one from the end if that is nearer. */
  block: number
  /** Of the block's words. */
  hash: number
  /** How many letters of the block are before the caret. */
  letter: number
  time: number
}

const key = 'quenzo:written-places'
const week = 7 * 24 * 60 * 60 * 1000

const readPlaces = () =>
  parseList<WrittenPlace>(deviceStorage.get(key)).filter(({ time }) => time > Date.now() - week)

const hashOf = (block: Descendant | undefined) => fnv1aHash(block ? NodeApi.string(block).trim() : '')

/** Remembers the caret on this device. */
export function keepWrittenPlace(editor: SlateEditor, noteId: string) {
  const caret = editor.selection?.focus
  const [index = 0] = caret?.path ?? []
  const start = editor.api.start([index])
  if (!caret || !start) return
  const { children } = editor
  const unparsed = unparsedTexts.get(editor)
  const isNearStart = index < (unparsed?.length ? unparsed.index : children.length / 2)
  const place: WrittenPlace = {
    noteId,
    block: isNearStart ? index : index - children.length,
    hash: hashOf(children[index]),
    letter: editor.api.string({ anchor: start, focus: caret }).length,
    time: Date.now(),
  }
  const others = readPlaces().filter((other) => other.noteId !== noteId)
  deviceStorage.set(key, JSON.stringify([...others, place]))
}

/** Where people wrote last in a note, if that was after a time. Before the editor mounts: it parses the text up to there. */
export function findWrittenPlace(editor: SlateEditor, noteId: string, after = 0): Point | undefined {
  const place = readPlaces().find((one) => one.noteId === noteId && one.time > after)
  if (!place) return undefined
  const unparsed = unparsedTexts.get(editor)
  unparsed?.parseTo(place.block)
  if (hashOf(editor.children.at(place.block)) !== place.hash) unparsed?.parseAll()
  const { children } = editor
  const index = place.block < 0 ? children.length + place.block : place.block
  // Other blocks may have been added or removed above it on another device.
  const [same = Math.min(Math.max(index, 0), children.length - 1)] = [...children.keys()]
    .filter((one) => hashOf(children[one]) === place.hash)
    .sort((a, b) => Math.abs(a - index) - Math.abs(b - index))
  return pointIn(editor, same, place.letter)
}

function pointIn(editor: SlateEditor, index: number, letter: number): Point | undefined {
  let offset = letter
  for (const [{ text }, path] of NodeApi.texts(editor, { from: [index], to: [index] })) {
    if (offset <= text.length) return { path, offset }
    offset -= text.length
  }
  return editor.api.end([index])
}

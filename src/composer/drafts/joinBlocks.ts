import { makeDiff } from '@sanity/diff-match-patch'
import type { EditorBlock, EditorDocument } from '../../editor/document/document.ts'

/** What somebody has made of an earlier block. */
interface Place {
  /** Missing if it was deleted or rewritten. */
  block?: EditorBlock
  /** What was written in its place or below it. */
  added: EditorDocument
}

/** Stands above all texts, so that what is added at their beginning is below a block, too. */
const top: EditorBlock = { type: 'hr', children: [{ text: '' }] }

/** Joins what two people have made of the same blocks, or returns undefined if both have changed the same one. */
export function joinBlocks(
  before: EditorDocument,
  mine: EditorDocument,
  theirs: EditorDocument,
): EditorDocument | undefined {
  const earlier = [top, ...before]
  const theirPlaces = placesOf(earlier, [top, ...theirs])
  const joined: EditorDocument = []
  for (const [index, my] of placesOf(earlier, [top, ...mine]).entries()) {
    const [old, their] = [earlier[index], theirPlaces[index]]
    if (!old || !their) break
    if (my.block && their.block) joined.push(my.block.checked === old.checked ? their.block : my.block)
    else if (hasChanged(old, my.block ? my : their)) return
    joined.push(...joinAdded(my, their))
  }
  return joined.slice(1)
}

/** Whether a block is ticked, rewritten or has got nested items. */
const hasChanged = (old: EditorBlock, { block, added }: Place) =>
  block?.checked !== old.checked || !block || levelOf(added[0]) > levelOf(old)

function joinAdded(my: Place, their: Place): EditorDocument {
  // After a lost response, the note already has some of the draft.
  const saved = new Map(their.added.map((block) => [textOf(block), block]))
  const mine = my.added.map((block) => saved.get(textOf(block)) ?? block)
  const theirs = their.added.filter((block) => !mine.includes(block))
  // Rewritten text stays in its place, and nested items below theirs.
  const isMineFirst = !my.block || levelOf(mine[0]) > levelOf(theirs[0])
  return isMineFirst ? [...mine, ...theirs] : [...theirs, ...mine]
}

const levelOf = (block?: EditorBlock) => (typeof block?.indent === 'number' ? block.indent : 0)

function placesOf(before: EditorDocument, now: EditorDocument): Place[] {
  // One character for each text, since the library compares strings.
  const texts = [...new Set([...before, ...now].map(textOf))]
  const characters = new Map(texts.map((text, index) => [text, String.fromCharCode(index)]))
  const spell = (blocks: EditorDocument) => blocks.map((block) => characters.get(textOf(block))).join('')

  const places: Place[] = []
  const rest = [...now]
  let rewritten: Place[] = []
  for (const [kind, { length }] of makeDiff(spell(before), spell(now))) {
    const blocks = kind === -1 ? [] : rest.splice(0, length)
    if (kind === 1) {
      for (const block of blocks) (rewritten.shift() ?? places.at(-1))?.added.push(block)
    } else {
      const run = Array.from({ length }, (_, index): Place => ({ block: blocks[index], added: [] }))
      places.push(...run)
      rewritten = kind === -1 ? run : []
    }
  }
  return places
}

/** What a block says, without its id, tick and number. */
const textOf = (block: EditorBlock) =>
  JSON.stringify(block, (name, value) => (['id', 'checked', 'listStart'].includes(name) ? undefined : value))

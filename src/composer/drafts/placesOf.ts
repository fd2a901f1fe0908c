import { DIFF_DELETE, DIFF_EQUAL, DIFF_INSERT, makeDiff } from '@sanity/diff-match-patch'
import { NodeApi } from 'platejs'
import type { EditorBlock, EditorDocument, Table } from '../../editor/document/document.ts'
import { isRevision } from '../../platform/isRevision.ts'

/** What has become of an earlier block. */
export interface Place {
  /** Missing at the top of the text. */
  old?: EditorBlock
  /** As it was, or rewritten. Missing if it was deleted. */
  block?: EditorBlock
  /** Quite another text that was put in its place. It is also in `added`, above. */
  replacement?: EditorBlock
  /** Written below it. */
  added: EditorDocument
}

/** Follows each block of a text into a later version. The first place is the top of the text. */
export function placesOf(before: EditorDocument, now: EditorDocument): Place[] {
  // One character for each text, since the library compares strings.
  const texts = [...new Set([...before, ...now].map(withoutTick))]
  const characters = new Map(texts.map((text, index) => [text, String.fromCharCode(index)]))
  const spell = (blocks: EditorDocument) => blocks.map((block) => characters.get(withoutTick(block))).join('')

  let last: Place = { added: [] }
  const places = [last, ...before.map((old): Place => ({ old, added: [] }))]
  const [earlier, later] = [places.slice(1), [...now]]
  let deleted: Place[] = []
  for (const [kind, { length }] of makeDiff(spell(before), spell(now))) {
    const run = kind === DIFF_INSERT ? deleted : earlier.splice(0, length)
    deleted = kind === DIFF_DELETE ? run : []
    if (kind === DIFF_DELETE) continue
    const replaced = run.length === length ? [...run] : []
    for (const [position, block] of later.splice(0, length).entries()) {
      const index = run.findIndex(({ old }) => kind === DIFF_EQUAL || isRewritten(old, block))
      const place = run.splice(0, index + 1).at(-1)
      if (place) place.block = block
      else {
        last.added.push(block)
        Object.assign(replaced[position] ?? {}, { replacement: block })
      }
      last = place ?? last
    }
  }
  return places
}

const isRewritten = (old: EditorBlock | undefined, block: EditorBlock) =>
  old !== undefined &&
  (isRevision(NodeApi.string(old), NodeApi.string(block)) || (old.type === 'table' && block.type === 'table'))

/** Whether two tables have as many cells in each row. */
export const hasSameCells = (old: Table, table: Table) => shapeOf(old) === shapeOf(table)

const shapeOf = ({ children }: Table) => children.map((row) => row.children.length).join()

export const isSameBlock = (one?: EditorBlock, other?: EditorBlock) => textOf(one) === textOf(other)

/** What tells a block from others, ticked or not. */
export const withoutTick = (block: EditorBlock) => textOf({ ...block, checked: undefined })

/** Without ids and numbers, which nobody has written. */
const textOf = (block?: EditorBlock) =>
  JSON.stringify(block, (name, value) => (name === 'id' || name === 'listStart' ? undefined : value))

import { type Descendant, ElementApi, type Path, type SlateEditor } from 'platejs'
import { draftKey, hasComments, threadsOf } from '../marks/comments/commentMarks.ts'
import type { Discussion } from '../marks/comments/Discussion.ts'
import { DiscussionPlugin } from '../marks/comments/discussionPlugins.ts'
import {
  blockSuggestion,
  hasSuggestions,
  inlineSuggestions,
  type SuggestionData,
} from '../marks/suggestions/suggestionData.ts'
import {
  type BlockSuggestion,
  collectBlockSuggestion,
  type SuggestionEntry,
} from './collectBlockSuggestion.ts'

/** What the marks in a top-level block say, with paths inside the block. */
interface BlockMarks {
  threads: Set<string>
  suggestions: Map<string, SuggestionEntry[]>
  hasDraft: boolean
}

/** By block, since a key changes one of a thousand. */
const known = new WeakMap<Descendant, BlockMarks>()

function marksOf(block: Descendant): BlockMarks | undefined {
  if (!hasComments(block) && !hasSuggestions(block)) return undefined
  const marks = known.get(block) ?? { threads: new Set(), suggestions: new Map(), hasDraft: false }
  if (!known.has(block)) {
    collect(marks, block, [])
    known.set(block, marks)
  }
  return marks
}

function collect(marks: BlockMarks, node: Descendant, path: Path) {
  for (const id of threadsOf(node)) marks.threads.add(id)
  if (draftKey in node) marks.hasDraft = true
  for (const { id } of suggestionsOf(node)) {
    marks.suggestions.set(id, [...(marks.suggestions.get(id) ?? []), [node, path]])
  }
  if (!ElementApi.isElement(node)) return
  for (const [index, child] of node.children.entries()) collect(marks, child, [...path, index])
}

const suggestionsOf = (node: Descendant): SuggestionData[] => {
  // An answer of the AI that is written into the note has buttons of its own.
  if (node.suggestionPreview) return []
  const own = blockSuggestion(node)
  return own ? [own] : inlineSuggestions(node)
}

/** The discussions and suggestions of one top-level block, by id. */
export interface BlockItems {
  block: number
  discussions: string[]
  suggestions: string[]
  hasDraft: boolean
}

const lists = new WeakMap<SlateEditor, { key: string; items: BlockItems[] }>()

/**
 * The blocks with open discussions, suggestions or a draft. Each belongs to the first block that has its mark, and a
 * discussion whose words are gone to the first one of the note. The list keeps its identity until it changes.
 */
export function getBlockDiscussionIndex(editor: SlateEditor): BlockItems[] {
  const discussions = openDiscussions(editor)
  const open = new Set(discussions.map(({ id }) => id))
  const seen = new Set<string>()
  const isFirst = (id: string) => !seen.has(id) && seen.add(id)
  const items: BlockItems[] = []
  for (const [block, node] of editor.children.entries()) {
    const marks = marksOf(node)
    if (!marks) continue
    const threads = [...marks.threads].filter((id) => open.has(id) && isFirst(id))
    const suggestions = [...marks.suggestions.keys()].filter(isFirst)
    const { hasDraft } = marks
    if (hasDraft || threads.length + suggestions.length > 0) {
      items.push({ block, discussions: threads, suggestions, hasDraft })
    }
  }
  // Those on a suggestion have no words of their own, and those that the AI has begun are not stored.
  const lost = discussions.flatMap(({ id, documentContent, isLocal }) =>
    documentContent && !isLocal && !seen.has(id) ? id : [],
  )
  if (lost.length > 0) addToFirstBlock(editor, items, lost)
  const key = JSON.stringify(items)
  const last = lists.get(editor)
  if (last?.key === key) return last.items
  lists.set(editor, { key, items })
  return items
}

function addToFirstBlock(editor: SlateEditor, items: BlockItems[], lost: string[]) {
  const firstShown = editor.children.findIndex(({ type }) => type !== 'hidden_block')
  const block = Math.max(firstShown, 0)
  const [first] = items
  if (first?.block === block) first.discussions.push(...lost)
  else items.unshift({ block, discussions: lost, suggestions: [], hasDraft: false })
}

const openDiscussions = (editor: SlateEditor): Discussion[] =>
  editor.getOption(DiscussionPlugin, 'discussions').filter(({ isResolved }) => !isResolved)

/** All that a suggestion has changed, in whichever blocks. */
export function findSuggestion(editor: SlateEditor, id: string): BlockSuggestion | undefined {
  const entries = editor.children.flatMap((block, index): SuggestionEntry[] =>
    (marksOf(block)?.suggestions.get(id) ?? []).map(([node, path]) => [node, [index, ...path]]),
  )
  return collectBlockSuggestion(id, entries, editor.getOption(DiscussionPlugin, 'discussions'))
}

import type { Path, SlateEditor } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { isInTable } from '../../document/isInTable.ts'
import type { EditorIconName } from '../../surface/EditorIcon.tsx'
import { askAi, hasAi } from '../askAi.ts'
import { type InlineKind, insertInlineElement } from '../inline/insertInlineElement.ts'
import { blockKinds, blockTable } from './blockTable.ts'
import { insertBlock } from './insertBlock.ts'

interface SlashMenuItem {
  value: string
  /** A translation key. */
  label: string
  keywords?: readonly string[]
  icon: EditorIconName
  /** Off if the inserted element opens a form that takes the focus. */
  focusEditor?: boolean
  onSelect: (editor: PlateEditor, value: string) => void
}

interface SlashMenuGroup {
  /** A translation key. */
  group: string
  /** Whether table cells, which store text only, can hold its items. */
  isInline?: boolean
  items: readonly SlashMenuItem[]
}

const blocksOf = (group: 'basic-blocks' | 'advanced-blocks'): SlashMenuGroup => ({
  group,
  items: blockKinds
    .filter((kind) => blockTable[kind].group === group)
    // Diagrams stand beside code in "Turn into", but last in this menu.
    .sort((one, other) => Number(one === 'code_drawing') - Number(other === 'code_drawing'))
    .map((kind) => {
      const { label, icon, keywords, opensForm } = blockTable[kind]
      const onSelect = (editor: PlateEditor) => insertBlock(editor, kind, { upsert: true })
      return { value: kind, label, icon, keywords, focusEditor: !opensForm, onSelect }
    }),
})

const inline = (
  value: InlineKind,
  look: Pick<SlashMenuItem, 'label' | 'icon' | 'keywords' | 'focusEditor'>,
): SlashMenuItem => ({
  value,
  ...look,
  onSelect: (editor) => insertInlineElement(editor, value),
})

const ai: SlashMenuGroup = {
  group: 'ai',
  items: [{ value: 'AI', label: 'ai', icon: 'ai-flat', focusEditor: false, onSelect: askAi }],
}

const slashMenuGroups: readonly SlashMenuGroup[] = [
  blocksOf('basic-blocks'),
  blocksOf('advanced-blocks'),
  {
    group: 'inline-elements',
    isInline: true,
    items: [
      inline('date', { label: 'date', icon: 'calendar', keywords: ['time'] }),
      inline('action_footnote', {
        label: 'footnote',
        icon: 'footnote',
        keywords: ['citation', 'fn', 'footnote', '[^]'],
      }),
      inline('inline_equation', { label: 'inline-equation', icon: 'equation', focusEditor: false }),
    ],
  },
]

/** What "/" offers at a place: in a table cell only what goes into text, and in columns no further ones. */
export function slashMenuAt(editor: SlateEditor, at: Path | undefined): readonly SlashMenuGroup[] {
  if (at && isInTable(editor, at)) return slashMenuGroups.filter(({ isInline }) => isInline)
  const groups = hasAi(editor) ? [ai, ...slashMenuGroups] : slashMenuGroups
  if (!at || !editor.api.above({ at, match: { type: 'column' } })) return groups
  return groups.map(({ items, ...group }) => ({
    ...group,
    items: items.filter(({ value }) => value !== 'action_three_columns'),
  }))
}

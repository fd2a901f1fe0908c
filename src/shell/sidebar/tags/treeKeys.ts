import type { TagRow } from './tagRows.ts'

type Step = { focus: string } | { toggle: string } | undefined

const focusOn = (row?: TagRow): Step => row && { focus: row.key }

/** The effect of a key while the row at `place` has the focus. */
export function treeStep(rows: readonly TagRow[], place: number, key: string): Step {
  const row = rows[place]
  if (!row) return undefined
  const isBranch = row.node.children.length > 0
  switch (key) {
    case 'ArrowDown':
      return focusOn(rows[place + 1])
    case 'ArrowUp':
      return focusOn(rows[place - 1])
    case 'Home':
      return focusOn(rows[0])
    case 'End':
      return focusOn(rows.at(-1))
    case 'ArrowRight':
      return row.isOpen ? focusOn(rows[place + 1]) : isBranch ? { toggle: row.key } : undefined
    case 'ArrowLeft':
      return row.isOpen
        ? { toggle: row.key }
        : focusOn(rows.slice(0, place).findLast(({ level }) => level < row.level))
  }
}

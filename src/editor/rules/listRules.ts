import type { ListProperties } from '../document.ts'
import { markerRule } from './markerRule.ts'

/** Makes an item of one block. Its neighbours stay what they are, and so does an item of that kind. */
const listRule = (marker: RegExp, item: (marker: string) => ListProperties) =>
  markerRule({
    trigger: ' ',
    marker,
    // No other text is stored as an item: the heading "1. Intro" would lose its number.
    accepts: (_, [{ type }]) => type === 'p',
    apply: (editor, [{ indent, listStyleType }, at], typed) => {
      const depth = typeof indent === 'number' ? indent : 0
      editor.tf.unsetNodes(['checked', 'listStart', 'listRestart', 'listRestartPolite'], { at })
      editor.tf.setNodes({ ...item(typed), indent: listStyleType ? depth : depth + 1 }, { at })
    },
  })

export const listRules = [
  listRule(/^[-*]$/, () => ({ listStyleType: 'disc' })),
  listRule(/^\d+[.)]$/, (typed) => ({
    listStyleType: 'decimal',
    listRestartPolite: Number.parseInt(typed, 10) || 1,
  })),
  listRule(/^\[x?]$/, (typed) => ({ listStyleType: 'todo', checked: typed === '[x]' })),
]

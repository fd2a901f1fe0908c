import { expect, test } from 'vitest'
import { parseRemoteView } from './remoteView.ts'

const text = (index: number) => ({ id: `text-id-${index}`, type: 'text', text: '' })
const stack = (id: string, ...children: object[]) => ({ id: `stack-id-${id}`, type: 'stack', children })
const nested = (levels: number): object => stack(`${levels}`, ...(levels > 1 ? [nested(levels - 1)] : []))
const button = (index: number) => ({
  id: `button-id-${index}`,
  type: 'button',
  label: 'a',
  onPress: 'press-it',
})
const list = <T>(count: number, make: (index: number) => T) =>
  Array.from({ length: count }, (_, i) => make(i))
const editor = (value: string) => ({
  id: 'editor-id',
  type: 'markdown-editor',
  label: 'a',
  value,
  onChange: 'change-it',
})
const select = (value: string, ...values: string[]) => ({
  ...editor(value),
  type: 'select',
  options: values.map((option) => ({ value: option, label: 'a' })),
})
const icon = (more: object) => ({ id: 'icon-id-1', type: 'icon', icon: 'custom:bean', ...more })

test.each<[string, object, string | undefined]>([
  ['128 nodes', stack('a', ...list(127, text)), undefined],
  ['129 nodes', stack('a', stack('b', ...list(127, text))), 'Remote view node budget exceeded'],
  ['12 levels', nested(12), undefined],
  ['13 levels', nested(13), 'Remote view depth budget exceeded'],
  ['an id twice', stack('a', text(1), text(1)), 'Duplicate remote node ID: text-id-1'],
  ['64 buttons', stack('a', ...list(64, button)), undefined],
  ['65 buttons', stack('a', ...list(65, button)), 'Remote view event budget exceeded'],
  [
    'long Chinese Markdown',
    editor('豆'.repeat(50_000)),
    'Markdown editor value exceeds the UTF-8 byte budget',
  ],
  [
    'much text',
    stack('a', editor('x'.repeat(131_072)), ...list(9, (i) => ({ ...text(i), text: 'x'.repeat(4000) }))),
    'text budget',
  ],
  ['more than 192 KiB', editor('x'.repeat(196_608)), 'Remote view serialized byte budget exceeded'],
  ['a choice', select('a', 'a', 'b'), undefined],
  ['a choice twice', select('a', 'a', 'a'), 'Select option values must be unique'],
  ['an unknown choice', select('c', 'a', 'b'), 'Select value must match an option'],
  ['an icon without words', icon({ decorative: false }), 'Non-decorative icons require a label'],
  [
    'an ornament with words',
    icon({ decorative: true, label: 'a' }),
    'Decorative icons cannot declare a label',
  ],
  ['a foreign handler', { ...button(1), onClick: 'press-it' }, 'Unrecognized|Invalid'],
])('a page with %s', (_, root, problem) => {
  const parse = () =>
    parseRemoteView({ uiVersion: '1.0.0', tokenVersion: '1.0.0', viewId: 'view-id-1', revision: 0, root })
  if (problem) expect(parse).toThrow(new RegExp(problem))
  else expect(Object.isFrozen(parse().root)).toBe(true)
})

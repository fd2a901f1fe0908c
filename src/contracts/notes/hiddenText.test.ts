import { expect, test } from 'vitest'
import { withoutHiddenText } from './hiddenText.ts'
import { withoutRemarks } from './withoutRemarks.ts'

test.each([
  ['---\nrating: 5\n---\n# Plan', '# Plan', '# Plan'],
  ['a <!-- to do --> b', 'a <!----> b', 'a  b'],
  ['- a\n\n<!-- one\n\ntwo -->\n\n- b', '- a\n\n<!---->\n\n- b', '- a\n\n\n\n- b'],
  [
    'me<!--quenzo-unlinked-->@x.y <toggle>a</toggle>\n\n<!-- /toggle -->',
    'me<!--quenzo-unlinked-->@x.y <toggle>a</toggle>\n\n<!-- /toggle -->',
    'me@x.y <toggle>a</toggle>\n\n',
  ],
  [
    '<!-- layout {"align":"center"} -->\n\na\n\n<!-- layout {"note":"secret"} -->\n\nb',
    '<!-- layout {"align":"center"} -->\n\na\n\n<!---->\n\nb',
    '\n\na\n\n\n\nb',
  ],
  ['It costs $5 <!-- we pay $2 --> today', 'It costs $5 <!----> today', 'It costs $5  today'],
  [
    '| x ` | <!-- a ` --> |\n| - | - |\n| y ` | <!-- b ` --> |',
    '| x ` | <!----> |\n| - | - |\n| y ` | <!----> |',
    '| x ` |  |\n| - | - |\n| y ` |  |',
  ],
  ['<!-- draft:\n```\nold code\n-->\n\nText <!-- second -->', '<!---->\n\nText <!---->', '\n\nText '],
  ['> a <!-- b\n> c --> d', '> a <!----> d', '> a  d'],
  ['A ` sign\n> b <!-- c --> ` d', 'A ` sign\n> b <!----> ` d', 'A ` sign\n> b  ` d'],
])('of %j, visitors read %j', (markdown, forPage, forPreview) => {
  expect([withoutRemarks(markdown), withoutHiddenText(markdown)]).toEqual([forPage, forPreview])
})

test.each([
  '`<!-- a -->`',
  '```html\n<!-- a -->\n```',
  'See\n\n    <!-- a -->',
  'a <!-- b',
  'a --> b',
  'It begins with \\<!--\n\nand ends with -->',
  'It begins with <!--\n\nand ends with -->',
  'See `a\n<b> <!-- c -->`',
])('nothing is hidden in %j', (markdown) => {
  expect([withoutRemarks(markdown), withoutHiddenText(markdown)]).toEqual([markdown, markdown])
})

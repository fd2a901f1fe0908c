import { expect, test } from 'vitest'
import { rebaseTicks } from './rebaseTicks.ts'

const before = '# Shop\n\n- [ ] milk\n- [ ] bread\n- [ ] milk'

test.each([
  ['the same text', before, '# Shop\n\n- [ ] milk\n- [x] bread\n- [ ] milk'],
  [
    'a text that has grown above and below',
    'Soon!\r\n# Shop\n\n- [x] milk\n- [ ] bread\n- [ ] milk\n\nAnd string',
    'Soon!\r\n# Shop\n\n- [x] milk\n- [x] bread\n- [ ] milk\n\nAnd string',
  ],
  ['a text whose task was rewritten', '- [ ] milk\n- [ ] no bread', '- [ ] milk\n- [ ] no bread'],
  [
    'a text that has the task twice',
    '- [ ] bread\n- [ ] oil\n- [ ] bread\n',
    '- [ ] bread\n- [ ] oil\n- [ ] bread\n',
  ],
  ['an emptied text', '', ''],
])('applies a tick to %s', (_, now, ticked) => {
  expect(rebaseTicks(before, before.replace('[ ] bread', '[x] bread'), now)).toBe(ticked)
})

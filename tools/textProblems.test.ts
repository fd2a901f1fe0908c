import { expect, test } from 'vitest'
import { textProblems } from './textProblems.ts'

const english = { notes: '{{count}} notes', notes_one: '{{count}} note', open: 'Open {{name}}' }

test.each([
  ['de', { notes: '{{count}} Notizen', notes_one: 'Eine Notiz' }, []],
  ['de', { notes: '{{count}} Notizen' }, ['"notes" lacks the plural form one']],
  [
    'ru',
    { notes: '{{count}} заметки', notes_one: 'Заметка' },
    ['"notes" lacks the plural form many, few', '"notes_one" has lost {{count}}'],
  ],
  ['ja', { notes: '{{count}}件' }, []],
  ['de', { open: '{{nam}} öffnen' }, ['"open" has an unknown {{nam}}', '"open" has lost {{name}}']],
  ['de', { closed: 'Zu' }, ['English has no "closed"']],
])('the texts of %s: %j', (language, texts, problems) => {
  expect(textProblems(language, texts, english)).toEqual(problems)
})

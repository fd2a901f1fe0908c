import { expect, test } from 'vitest'
import { startCallers } from '../testCallers.ts'

const { as } = startCallers()

const joiner = '\u200D'
const nonJoiner = '\u200C'

test.each([
  ['French', 'Mon Résumé #café/crème', 'resume', ['café/crème']],
  ['Vietnamese', 'Tiếng Việt #học', 'tieng viet', ['học']],
  ['Russian', 'Новый район, ёлка #дом', 'елка', ['дом']],
  ['Arabic', 'قال مُحَمَّد #كتاب', 'محمد', ['كتاب']],
  ['Persian', `می${nonJoiner}خواهم #خانه${nonJoiner}ها`, `می${nonJoiner}خواهم`, [`خانه${nonJoiner}ها`]],
  ['Hindi', `हिन्दी में #क्${joiner}ष`, 'हिन्दी', [`क्${joiner}ष`]],
  ['Japanese', '第１２３回　＃なし #がぎ', '123', ['がぎ']],
  ['Thai', 'ภาษาไทยง่าย #ไทย', 'ภาษา', ['ไทย']],
  ['emoji', `Trip #👩${joiner}👩${joiner}👧/🇫🇷`, 'trip', [`👩${joiner}👩${joiner}👧/🇫🇷`]],
])(
  '%s notes are found, and their tags are whole however they are sent',
  async (name, content, query, tagPaths) => {
    const api = as(name)
    const composed = await api.note.create({ content })
    const decomposed = await api.note.create({ content: content.normalize('NFD') })
    for (const { id } of [composed, decomposed]) {
      expect(await api.note.get({ id })).toMatchObject({ tagPaths })
    }
    const found = await api.search.notes({ query })
    expect(found.items.map(({ id }) => id).toSorted()).toEqual([composed.id, decomposed.id].toSorted())
    const listed = await api.note.list({ tagPath: tagPaths[0]?.normalize('NFD') })
    expect(listed.items).toHaveLength(2)
  },
)

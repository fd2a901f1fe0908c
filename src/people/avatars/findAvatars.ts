// Only for choosing an avatar: keeps the aliases out of the first load.

import { type AvatarKey, avatarKeys } from '../../contracts/accounts/avatarKeys.ts'
import { findsAll } from '../../contracts/searchable.ts'
import { avatarChineseAliases } from './avatarChineseAliases.ts'

const wordsOf = (key: AvatarKey) => key.replaceAll('-', ' ')

export function defaultAvatarName(key: AvatarKey, language = ''): string {
  const [chinese = ''] = avatarChineseAliases[key].split(' ')
  if (/^zh/i.test(language)) return chinese
  return wordsOf(key).replace(/\b[a-z]/g, (letter) => letter.toUpperCase())
}

export const searchDefaultAvatars = (words: string): AvatarKey[] =>
  avatarKeys.filter((key) => findsAll(words, { in: [wordsOf(key), avatarChineseAliases[key]] }))

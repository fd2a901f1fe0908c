// Only for choosing an avatar: keeps the aliases out of the first load.
import { avatarChineseAliases } from './avatarChineseAliases.ts'
import { type AvatarKey, avatarKeys } from './avatarKeys.ts'

const wordsOf = (key: AvatarKey) => key.replaceAll('-', ' ')

export function defaultAvatarName(key: AvatarKey, language = ''): string {
  const [chinese = ''] = avatarChineseAliases[key].split(' ')
  if (/^zh/i.test(language)) return chinese
  return wordsOf(key).replace(/\b[a-z]/g, (letter) => letter.toUpperCase())
}

export function searchDefaultAvatars(words: string): AvatarKey[] {
  const wanted = words.trim().toLocaleLowerCase()
  return avatarKeys.filter((key) =>
    `${wordsOf(key)} ${avatarChineseAliases[key]}`.toLocaleLowerCase().includes(wanted),
  )
}

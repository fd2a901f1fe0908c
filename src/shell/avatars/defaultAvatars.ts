import { type AvatarKey, avatarKeys } from './avatarKeys.ts'

/** Where the pictures lie. Stored profiles name them by the path of old, wherever that is. */
const pictures: string = import.meta.env.VITE_AVATAR_PICTURES || '/default-avatars'

export const defaultAvatarUrl = (key: AvatarKey) => `${pictures}/${key}.webp`

/** Everybody keeps the same animal on every device, without asking the service. */
export function pickDefaultAvatar(userId: string): string {
  // 32-bit FNV-1a
  let hash = 2_166_136_261
  for (let place = 0; place < userId.length; place += 1) {
    hash = Math.imul(hash ^ userId.charCodeAt(place), 16_777_619)
  }
  return defaultAvatarUrl(avatarKeys[(hash >>> 0) % avatarKeys.length] ?? avatarKeys[0])
}

/** The picture that a stored profile names; nothing when it names another kind of picture. */
export function resolveDefaultAvatarPath(path: string): string | undefined {
  const [, name] = /^\/default-avatars\/([a-z0-9-]+)\.webp$/.exec(path) ?? []
  const key = avatarKeys.find((key) => key === name)
  return key && defaultAvatarUrl(key)
}

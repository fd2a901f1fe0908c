import { type AvatarKey, avatarKeys } from './avatarKeys.ts'

/** Stored profiles name the pictures under `/default-avatars`, wherever they are served from. */
const pictures: string = import.meta.env.VITE_AVATAR_PICTURES || '/default-avatars'

export const defaultAvatarUrl = (key: AvatarKey) => `${pictures}/${key}.webp`

/** Derived from the id, so that it is the same on every device without a request. */
export function pickDefaultAvatar(userId: string): string {
  // 32-bit FNV-1a
  let hash = 2_166_136_261
  for (let place = 0; place < userId.length; place += 1) {
    hash = Math.imul(hash ^ userId.charCodeAt(place), 16_777_619)
  }
  return defaultAvatarUrl(avatarKeys[(hash >>> 0) % avatarKeys.length] ?? avatarKeys[0])
}

/** The address of a default avatar in a stored profile, or undefined for any other picture. */
export function resolveDefaultAvatarPath(path: string): string | undefined {
  const [, name] = /^\/default-avatars\/([a-z0-9-]+)\.webp$/.exec(path) ?? []
  const key = avatarKeys.find((key) => key === name)
  return key && defaultAvatarUrl(key)
}

import { type AvatarKey, avatarKeys } from './avatarKeys.ts'

/** Derived from the id, so that people without a picture of their own have the same one everywhere. */
export function defaultAvatarKey(userId: string): AvatarKey {
  // 32-bit FNV-1a
  let hash = 2_166_136_261
  for (let place = 0; place < userId.length; place += 1) {
    hash = Math.imul(hash ^ userId.charCodeAt(place), 16_777_619)
  }
  return avatarKeys[(hash >>> 0) % avatarKeys.length] ?? avatarKeys[0]
}

/** As it is stored in profiles. */
export const avatarPath = (key: AvatarKey) => `/default-avatars/${key}.webp`

export const defaultAvatarPath = (userId: string) => avatarPath(defaultAvatarKey(userId))

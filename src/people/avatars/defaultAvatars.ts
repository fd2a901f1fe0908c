import { type AvatarKey, avatarKeys } from '../../contracts/accounts/avatarKeys.ts'
import { defaultAvatarKey } from '../../contracts/accounts/defaultAvatar.ts'

/** Stored profiles name the pictures under `/default-avatars`, wherever they are served from. */
const pictures: string = import.meta.env.VITE_AVATAR_PICTURES || '/default-avatars'

export const defaultAvatarUrl = (key: AvatarKey) => `${pictures}/${key}.webp`

export const pickDefaultAvatar = (userId: string) => defaultAvatarUrl(defaultAvatarKey(userId))

/** The address of a default avatar in a stored profile, or undefined for any other picture. */
export function resolveDefaultAvatarPath(path: string): string | undefined {
  const [, name] = /^\/default-avatars\/([a-z0-9-]+)\.webp$/.exec(path) ?? []
  const key = avatarKeys.find((key) => key === name)
  return key && defaultAvatarUrl(key)
}

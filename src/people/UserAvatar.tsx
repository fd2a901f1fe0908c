import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { RootStore } from '../stores/RootStore.ts'
import { UserStore } from '../stores/user/UserStore.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { avatarUrl } from './avatars/avatarUrl.ts'
import { GeneratedAvatar } from './GeneratedAvatar.tsx'

interface UserAvatarProps {
  account: { id: string; name: string; nickname?: string; image: string | null } | null
  /** The name of somebody without an account. */
  guestName?: string | null
  /** Marks the writer of the note that is discussed. */
  isAuthor?: boolean
  withoutName?: boolean
  /** In pixels. */
  size?: number
}

/** Somebody's picture and name, as in comments. */
export const UserAvatar = observer(function UserAvatar({
  account,
  guestName,
  isAuthor = false,
  withoutName = false,
  size = 20,
}: UserAvatarProps) {
  const { t } = useTranslation()
  const name = account ? account.nickname || account.name : (guestName ?? '')
  const image = account?.image
  const [failed, setFailed] = useState('')
  const address = image ? avatarUrl(image, RootStore.Get(UserStore).token) : ''
  return (
    <span className={`inline-flex items-center gap-1.5 ${withoutName ? 'shrink-0' : 'min-w-0'}`}>
      {image ? (
        <img
          src={address === failed ? '/logo.png' : address}
          alt=""
          width={size}
          height={size}
          className="shrink-0 rounded-full bg-hover object-cover"
          style={{ width: size, height: size }}
          onError={() => setFailed(address)}
        />
      ) : (
        <GeneratedAvatar name={name} size={size} />
      )}
      {!withoutName && <bdi className="truncate font-medium">{name}</bdi>}
      {isAuthor && <span className="author-chip">{t('author')}</span>}
    </span>
  )
})

import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { RootStore } from '../stores/RootStore.ts'
import { UserStore } from '../stores/user/UserStore.ts'
import { avatarUrl } from './avatars/avatarUrl.ts'
import { pickDefaultAvatar } from './avatars/defaultAvatars.ts'

/** Falls back to the user's default avatar if their picture doesn't load. */
export const OwnAvatar = observer(function OwnAvatar({ size }: { size: number }) {
  const { id, image, token } = RootStore.Get(UserStore)
  const fallback = pickDefaultAvatar(id)
  const own = avatarUrl(image, token, fallback)
  const [failed, setFailed] = useState('')
  return (
    <img
      src={own === failed ? fallback : own}
      alt=""
      width={size}
      height={size}
      draggable={false}
      className="shrink-0 rounded-full bg-hover object-cover"
      style={{ width: size, height: size }}
      onError={() => setFailed(own)}
    />
  )
})

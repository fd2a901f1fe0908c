import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { RootStore } from '../../../stores/RootStore.ts'
import { UserStore } from '../../../stores/user/UserStore.ts'
import { avatarUrl } from '../../avatars/avatarUrl.ts'
import { pickDefaultAvatar } from '../../avatars/defaultAvatars.ts'

/** The signed-in user's picture, or their animal where it can't be had. */
export const UserAvatar = observer(function UserAvatar({ size }: { size: number }) {
  const { id, image, token } = RootStore.Get(UserStore)
  const animal = pickDefaultAvatar(id)
  const own = avatarUrl(image, token, animal)
  const [failed, setFailed] = useState('')
  return (
    <img
      src={own === failed ? animal : own}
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

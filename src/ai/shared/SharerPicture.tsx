import { useState } from 'react'
import { resolveDefaultAvatarPath } from '../../people/avatars/defaultAvatars.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

export function SharerPicture({ image }: { image: string | null }) {
  const [hasFailed, setFailed] = useState(false)
  if (!image || hasFailed) {
    return (
      <span className="sharer-picture">
        <IconlyFlatIcon name="user" width={20} />
      </span>
    )
  }
  const source = resolveDefaultAvatarPath(image) ?? apiUrl(image)
  return <img className="sharer-picture" src={source} alt="" onError={() => setFailed(true)} />
}

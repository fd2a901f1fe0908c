import { usePluginOption } from 'platejs/react'
import { useState } from 'react'
import { DiscussionPlugin } from '../marks/comments/discussionPlugins.ts'

/** The picture of an author, or the first letter of the name. Nothing for somebody unknown. */
export function DiscussionAvatar({ userId }: { userId: string }) {
  const user = usePluginOption(DiscussionPlugin, 'users')[userId]
  const [failed, setFailed] = useState('')
  if (!user) return null
  const { name, avatarUrl } = user
  return (
    <span className="comment-avatar" aria-hidden="true">
      {avatarUrl && avatarUrl !== failed ? (
        <img src={avatarUrl} alt="" draggable={false} onError={() => setFailed(avatarUrl)} />
      ) : (
        [...name][0]
      )}
    </span>
  )
}

import { useState } from 'react'
import type { FeatureRequestAuthor as Author } from '../../contracts/feedback/featureRequest.ts'
import type { Time } from '../../contracts/notes/note.ts'
import { avatarUrl } from '../../people/avatars/avatarUrl.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'

const logo = '/logo.png'

/** The author's picture, or the product's logo. */
export function AuthorPicture({ author: { image }, size }: { author: Author; size: number }) {
  const [failed, setFailed] = useState<string>()
  const address = avatarUrl(image, null, logo)
  const shown = address === failed ? logo : address
  return (
    <img
      src={shown}
      alt={shown === logo ? 'Quenzo' : ''}
      width={size}
      height={size}
      className="shrink-0 rounded-full bg-hover object-cover"
      style={{ width: size, height: size }}
      onError={() => setFailed(address)}
    />
  )
}

interface FeatureRequestAuthorProps {
  author: Author
  date: Time
}

export const FeatureRequestAuthor = ({ author, date }: FeatureRequestAuthorProps) => (
  <span className="flex min-w-0 items-center gap-1.5 text-muted text-xs">
    <AuthorPicture author={author} size={18} />
    <span className="truncate">{author.name}</span>
    <span className="flex-none">· {formatDay(new Date(date), 'day')}</span>
  </span>
)

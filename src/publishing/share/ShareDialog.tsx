import { useQuery, useQueryClient } from '@tanstack/react-query'
import { observer } from 'mobx-react-lite'
import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { BlogRecord } from '../../contracts/publishing/blog.ts'
import { hasUnsentWords } from '../../notes/card/unsentWords.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { useShareNote } from '../../transport/notes/noteMutations.ts'
import { useIsCurrent } from '../../transport/useIsCurrent.ts'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { postPath } from '../blog/blogLinks.ts'
import { LinkForm } from './LinkForm.tsx'
import { type LinkSettings, type StoredLink, shareUrlOf } from './linkSettings.ts'

interface ShareDialogProps {
  note: LegacyNote
  onShared?: (note: LegacyNote) => void
}

/**
 * Lets others read a note by a link, and takes the link back. Shows what the service knows: an older copy could lack the
 * password.
 */
export function ShareDialog({ note, onShared }: ShareDialogProps) {
  const latest = useQuery({ ...useLatestNote(note.id), refetchOnMount: 'always', retry: false })
  const isPost = note.showOnProfile === true
  const blog = useQuery(useApi().blog.settings.queryOptions(undefined, { enabled: isPost, retry: false }))
  const isCurrent = useIsCurrent(latest)
  if (latest.data && isCurrent && !blog.isLoading) {
    const current = toLegacyNote(latest.data)
    // Published on another device, it takes no password and no end any more, so the form is filled anew.
    return (
      <NoteLinkForm key={`${current.showOnProfile}`} note={current} blog={blog.data} onShared={onShared} />
    )
  }
  if (latest.isFetching || blog.isLoading) return <LoadingIcon size={28} className="my-12 w-full" />
  return <LoadFailure onRetry={latest.refetch} />
}

const useLatestNote = (id: string) => useApi().note.get.queryOptions({ id }, { staleTime: 0 })

interface NoteLinkFormProps extends ShareDialogProps {
  blog?: BlogRecord | null
}

const NoteLinkForm = observer(function NoteLinkForm({ note, blog, onShared }: NoteLinkFormProps) {
  const { t } = useTranslation()
  const store = RootStore.Get(QuenzoStore)
  const client = useQueryClient()
  const latest = useLatestNote(note.id)
  const { mutateAsync: shareNote } = useShareNote()
  const post = note.showOnProfile && blog?.enabled && note.shareEncryptedUrl

  async function read() {
    const current = toLegacyNote(await client.fetchQuery(latest))
    // A password would hide the post.
    if (current.showOnProfile && !note.showOnProfile) throw new Error(t('published-share-controls-disabled'))
    return linkOf(current)
  }
  /** The note as shared now also replaces the selected one, so that the dialog opens with it again. */
  async function send(change: Omit<Parameters<typeof shareNote>[0], 'id'>) {
    // The cache has reported a failure, and the form keeps what was chosen.
    const shared = await shareNote({ id: note.id, ...change }).catch(() => undefined)
    if (!shared) return undefined
    const next = toLegacyNote(shared)
    if (store.curSelectedNote?.id === note.id) store.curSelectedNote = next
    onShared?.(next)
    return next
  }
  async function share({ expiry: expireAt, password, showAuthor }: LinkSettings) {
    const shared = await send({ expireAt, password, showAuthor })
    return shared && urlOf(shared)
  }
  const withdraw = async () => Boolean(await send({ isCancel: true }))

  return (
    <LinkForm
      initial={linkOf(note)}
      isPublic={note.showOnProfile}
      isBlogOff={!note.publishedAt}
      postUrl={post ? window.location.origin + postPath(blog.username, post) : undefined}
      hasUnsentChanges={hasUnsentWords(note)}
      read={read}
      onShare={share}
      onWithdraw={withdraw}
    />
  )
})

const urlOf = ({ isShare, shareEncryptedUrl: token }: LegacyNote) =>
  isShare && token ? shareUrlOf(token) : undefined

const linkOf = (note: LegacyNote): StoredLink => ({
  url: urlOf(note),
  settings: {
    expiry: note.shareExpiryDate ? new Date(note.shareExpiryDate) : undefined,
    password: note.sharePassword || (note.shareHasPassword ? '' : undefined),
    showAuthor: note.shareShowAuthor ?? true,
  },
})

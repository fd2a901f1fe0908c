import { useQuery } from '@tanstack/react-query'
import { attachmentFileUrl } from '../../attachments/fileUrls.ts'
import { attachmentKind } from '../../attachments/previews/attachmentKind.ts'
import type { Attachment } from '../../contracts/files/resource.ts'
import { MarkdownRender } from '../../markdown/MarkdownRender.tsx'
import { shownLanguage } from '../../texts/shownLanguage.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { ATTACHMENT_PREVIEW_LIMIT } from '../data/attachmentFile.ts'
import { DownloadCard } from './DownloadCard.tsx'
import { decodeFileText } from './decodeFileText.ts'

/** The content of a Markdown or text file, unless it is too large to read. */
export function FinderTextPreview({ item }: { item: Attachment }) {
  const { t } = useTranslation()
  const address = attachmentFileUrl(item.path)
  const isTooLarge = Number(item.size) > ATTACHMENT_PREVIEW_LIMIT
  const { data: text, isLoadingError } = useQuery({
    queryKey: ['fileText', address],
    queryFn: ({ signal }) => fetchFileText(address, signal),
    enabled: !isTooLarge,
    retry: false,
    gcTime: 0,
  })
  if (isTooLarge) return <DownloadCard item={item} message={t('file-too-large-to-preview')} />
  if (isLoadingError) return <DownloadCard item={item} message={t('preview-not-loaded')} />
  if (text === undefined) return <LoadingIcon size={32} className="my-16 flex justify-center" />
  return (
    <div className="finder-text">
      {attachmentKind(item) === 'markdown' ? (
        <MarkdownRender content={text} largeSpacing />
      ) : (
        <pre dir="auto">{text}</pre>
      )}
    </div>
  )
}

/** Not `serviceFetch`, which treats HTML as the error page of a proxy: the file itself may be HTML. */
export async function fetchFileText(url: string, signal: AbortSignal): Promise<string> {
  const response = await fetch(url, { credentials: 'include', signal })
  if (!response.ok) throw new Error(String(response.status))
  return decodeFileText(await response.arrayBuffer(), shownLanguage())
}

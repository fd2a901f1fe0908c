import { useQuery } from '@tanstack/react-query'
import { attachmentFileUrl } from '../../attachments/fileUrls.ts'
import { attachmentKind } from '../../attachments/previews/attachmentKind.ts'
import type { Attachment } from '../../contracts/files/resource.ts'
import { MarkdownRender } from '../../markdown/MarkdownRender.tsx'
import { useTranslation } from '../../texts/useTranslation.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { ATTACHMENT_PREVIEW_LIMIT } from '../data/attachmentFile.ts'
import { DownloadCard } from './DownloadCard.tsx'

/** The content of a Markdown or text file, unless it is too large to read. */
export function FinderTextPreview({ item }: { item: Attachment }) {
  const { t } = useTranslation()
  const address = attachmentFileUrl(item.path)
  const isTooLarge = Number(item.size) > ATTACHMENT_PREVIEW_LIMIT
  const { data: text, isError } = useQuery({
    queryKey: ['fileText', address],
    queryFn: ({ signal }) => fetchFileText(address, signal),
    enabled: !isTooLarge,
    retry: false,
    gcTime: 0,
  })
  if (isTooLarge) return <DownloadCard item={item} message={t('file-too-large-to-preview')} />
  if (isError) return <DownloadCard item={item} message={t('preview-not-loaded')} />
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
  return decode(await response.arrayBuffer())
}

/** Many older files are not in UTF-8. */
function decode(bytes: ArrayBuffer): string {
  const [first, second] = new Uint8Array(bytes)
  const isWide = (first === 0xff && second === 0xfe) || (first === 0xfe && second === 0xff)
  if (isWide) return new TextDecoder(first === 0xff ? 'utf-16le' : 'utf-16be').decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('windows-1252').decode(bytes)
  }
}

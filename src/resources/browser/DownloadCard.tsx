import { attachmentFileUrl, withQuery } from '../../attachments/fileUrls.ts'
import type { Attachment } from '../../contracts/files/resource.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

/** For files without a preview. `message` is the file's name or the reason. */
export function DownloadCard({ item, message }: { item: Attachment; message: string }) {
  const { t } = useTranslation()
  return (
    <div className="finder-download">
      <Icon icon="tabler:file-download" width={48} className="text-muted" />
      <p className="max-w-full break-words text-center">{message}</p>
      <a
        className="button"
        data-variant="primary"
        href={withQuery(attachmentFileUrl(item.path), 'download=true')}
        download={item.name}
        target="_blank"
        rel="noopener noreferrer"
      >
        <Icon icon="tabler:download" width={18} />
        {t('download')}
      </a>
    </div>
  )
}

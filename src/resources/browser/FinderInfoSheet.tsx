import './finderPreview.css'
import { type ReactNode, useEffect, useState } from 'react'
import { attachmentFileUrl } from '../../attachments/fileUrls.ts'
import { attachmentKind } from '../../attachments/previews/attachmentKind.ts'
import type { Attachment } from '../../contracts/files/resource.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { formatDigits } from '../../texts/dates/formatDigits.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { BackAwareDrawer } from '../../ui/controls/panels/Drawer.tsx'
import { PanelBody, PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import { AttachmentThumb } from '../data/AttachmentThumb.tsx'
import { fileExtension } from '../data/attachmentFile.ts'
import { formatDecimalSize } from './formatDecimalSize.ts'
import { SourceNoteChip } from './sourceNote.tsx'
import { useLastDefined } from './useLastDefined.ts'

interface FinderInfoSheetProps {
  item: Attachment | undefined
  onClose: () => void
}

export function FinderInfoSheet({ item, onClose }: FinderInfoSheetProps) {
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  const shown = useLastDefined(item)
  return (
    <BackAwareDrawer
      isOpen={item !== undefined}
      onOpenChange={(isOpen) => !isOpen && onClose()}
      placement={isWide ? 'right' : 'bottom'}
      size={isWide ? 'sm' : 'lg'}
    >
      <PanelHeader>{t('get-info')}</PanelHeader>
      <PanelBody>{shown && <FileInfo item={shown} />}</PanelBody>
    </BackAwareDrawer>
  )
}

function FileInfo({ item }: { item: Attachment }) {
  const { t } = useTranslation()
  const dimensions = useImageDimensions(item)
  return (
    <>
      <div className="finder-info-head">
        <AttachmentThumb item={item} size={112} />
        <p className="max-w-full break-words text-center font-semibold">
          <bdi>{item.name}</bdi>
        </p>
        {item.noteId && <SourceNoteChip noteId={item.noteId} />}
      </div>
      <dl className="finder-info">
        <Field label={t('type')}>{describeFileType(item)}</Field>
        <Field label={t('size')}>{formatDecimalSize(item.size)}</Field>
        {dimensions && <Field label={t('dimensions')}>{dimensions}</Field>}
        <Field label={t('created-at')}>{formatDigits(new Date(item.createdAt), 'time')}</Field>
        <Field label={t('location')}>
          {item.folderPath && <span className="block break-words">{item.folderPath}</span>}
          <code className="break-all font-mono text-xs">{item.path}</code>
        </Field>
      </dl>
    </>
  )
}

const Field = ({ label, children }: { label: string; children: ReactNode }) => (
  <div>
    <dt>{label}</dt>
    <dd>
      <bdi>{children}</bdi>
    </dd>
  </div>
)

/** "image/png · PNG", or as much of it as is known. */
export function describeFileType(item: Pick<Attachment, 'mime' | 'name'>): string {
  const known = [item.mime, fileExtension(item.name).toUpperCase()].filter(Boolean)
  return known.join(' · ') || attachmentKind(item)
}

/** Width and height of a picture in pixels. Undefined until it has loaded, and for other files. */
function useImageDimensions(item: Attachment): string | undefined {
  const address = attachmentKind(item) === 'image' ? attachmentFileUrl(item.path) : undefined
  const [loaded, setLoaded] = useState<{ address: string; dimensions: string }>()
  useEffect(() => {
    if (!address) return
    const image = new Image()
    image.onload = () => {
      const { naturalWidth, naturalHeight } = image
      setLoaded({ address, dimensions: `${naturalWidth} × ${naturalHeight}` })
    }
    image.src = address
    return () => {
      image.onload = null
    }
  }, [address])
  return loaded?.address === address ? loaded?.dimensions : undefined
}

import './finderPreview.css'
import { type SyntheticEvent, useRef, useState } from 'react'
import { attachmentFileUrl } from '../../attachments/fileUrls.ts'
import { attachmentKind } from '../../attachments/previews/attachmentKind.ts'
import type { Attachment } from '../../contracts/files/resource.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import { PanelBody, PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import { DownloadCard } from './DownloadCard.tsx'
import { FinderTextPreview } from './FinderTextPreview.tsx'
import { useLastDefined } from './useLastDefined.ts'

interface FinderPreviewModalProps {
  item: Attachment | undefined
  onClose: () => void
}

/** Shows a file inside the application, or offers to download it. Pictures have the photo viewer. */
export function FinderPreviewModal({ item, onClose }: FinderPreviewModalProps) {
  const shown = useLastDefined(item)
  // Not the frame of a PDF, from which no Escape key arrives. The arrow keys scroll the text.
  const body = useRef<HTMLDivElement>(null)
  return (
    <BackAwareModal
      isOpen={item !== undefined}
      onOpenChange={(isOpen) => !isOpen && onClose()}
      size="4xl"
      placement="center"
      initialFocus={body}
    >
      <PanelHeader className="shrink-0 truncate" title={shown?.name}>
        <bdi>{shown?.name}</bdi>
      </PanelHeader>
      <PanelBody ref={body} tabIndex={-1} className="outline-none">
        {shown && <FinderPreviewBody item={shown} />}
      </PanelBody>
    </BackAwareModal>
  )
}

export function FinderPreviewBody({ item }: { item: Attachment }) {
  const address = attachmentFileUrl(item.path)
  switch (attachmentKind(item)) {
    case 'pdf':
      // The frame would stay empty, and the file be downloaded unasked.
      if (navigator.pdfViewerEnabled === false) return <DownloadCard item={item} message={item.name} />
      return <iframe className="finder-pdf" src={address} title={item.name} />
    case 'video':
    case 'audio':
      return <FinderPlayer key={item.id} item={item} />
    case 'markdown':
    case 'text':
      return <FinderTextPreview item={item} />
    default:
      return <DownloadCard item={item} message={item.name} />
  }
}

/** A film or song, or its download where the browser doesn't know the format. */
function FinderPlayer({ item }: { item: Attachment }) {
  const { t } = useTranslation()
  const [isPlayable, setPlayable] = useState(true)
  if (!isPlayable) return <DownloadCard item={item} message={t('preview-not-loaded')} />
  const source = {
    src: attachmentFileUrl(item.path),
    controls: true,
    onError: () => setPlayable(false),
    onLoadedMetadata: findDuration,
  }
  const captions = <track kind="captions" />
  return attachmentKind(item) === 'video' ? (
    <video className="finder-video" {...source}>
      {captions}
    </video>
  ) : (
    <audio className="mx-auto my-6" {...source}>
      {captions}
    </audio>
  )
}

/** Recordings made by browsers don't say how long they are. Without that, nobody could find a place in them. */
function findDuration({ currentTarget: media }: SyntheticEvent<HTMLMediaElement>) {
  if (media.duration !== Infinity) return
  media.addEventListener(
    'durationchange',
    () => {
      media.currentTime = 0
    },
    { once: true },
  )
  // Browsers measure the duration on the way to the end.
  media.currentTime = Number.MAX_SAFE_INTEGER
}

import './reader.css'
import { useLayoutEffect, useRef, useState } from 'react'
import type { Note } from '../../contracts/notes/note.ts'
import { formatNumber } from '../../texts/formatNumber.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useModal, useOverlayKeys } from '../../ui/controls/back/useModal.ts'
import { useOverlayBack } from '../../ui/controls/back/useOverlayBack.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { NoteStamp } from './NoteStamp.tsx'
import { useGrowth } from './useGrowth.ts'
import { WalkArticle } from './WalkArticle.tsx'
import { imageAttachments, isShort, readingMeasure, walkHeading } from './walkText.ts'

interface WalkReaderProps {
  note: Note
  onClose: () => void
}

/** A whole note on a panel that grows out of its card, and shrinks back into it. */
export function WalkReader({ note, onClose }: WalkReaderProps) {
  const layer = useRef<HTMLDivElement>(null)
  const panel = useRef<HTMLDivElement>(null)
  const text = useRef<HTMLDivElement>(null)
  const [isClosing, setClosing] = useState(false)
  const close = () => setClosing(true)
  const isTopmost = useOverlayBack(!isClosing, close)
  useModal(layer, !isClosing)
  useOverlayKeys(!isClosing, isTopmost, ({ key }) => {
    if (key === 'Escape') close()
  })
  // Where the arrow keys scroll.
  useLayoutEffect(() => text.current?.focus({ preventScroll: true }), [])
  useGrowth(panel, { isClosing, onClosed: onClose })

  return (
    <div
      ref={layer}
      className="walk-reader"
      role="dialog"
      aria-modal="true"
      aria-label={walkHeading(note)}
      tabIndex={-1}
      data-closing={isClosing || undefined}
      inert={isClosing}
    >
      {/* biome-ignore lint/a11y: a second way to close, beside the button and the Escape key */}
      <div className="walk-reader-backdrop" onClick={close} />
      <div ref={panel} className="walk-reader-panel">
        <header className="walk-reader-head">
          <NoteStamp note={note} />
          <IconButton
            tooltip="collapse-article"
            icon="tabler:x"
            size={18}
            containerSize={40}
            onClick={close}
          />
        </header>
        <ReadingStrip note={note} />
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it */}
        <div ref={text} className="walk-reader-text" data-short={isShort(note) || undefined} tabIndex={0}>
          <WalkArticle note={note} expanded />
        </div>
      </div>
    </div>
  )
}

function ReadingStrip({ note }: { note: Note }) {
  const { t } = useTranslation()
  const { units, minutes } = readingMeasure(note)
  const { attachments, tagPaths } = note
  return (
    <dl className="walk-reading">
      <div>
        <dd>{String(minutes).padStart(2, '0')}</dd>
        <dt>
          {t('minutes', { count: minutes })} <small>{t('reading')}</small>
        </dt>
      </div>
      <div>
        <dd>{formatNumber(units)}</dd>
        <dt>
          {t('words', { count: units })} <small>{t('length')}</small>
        </dt>
      </div>
      <p className="walk-reading-details">
        <span>{t('pictures-count', { count: imageAttachments(note).length })}</span>
        <span>{t('attachments-count', { count: attachments.length })}</span>
        {tagPaths.slice(0, 3).map((path) => (
          <span key={path}>#{path}</span>
        ))}
      </p>
    </dl>
  )
}

import './share.css'
import { useEffect, useRef, useState } from 'react'
import type { Note } from '../../../contracts/notes/note.ts'
import { saveBlob } from '../../../platform/saveBlob.ts'
import { formatDate } from '../../../texts/dates/formatDate.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useModal, useOverlayKeys } from '../../../ui/controls/back/useModal.ts'
import { useOverlayBack } from '../../../ui/controls/back/useOverlayBack.tsx'
import { AsyncButton } from '../../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { loadSkinFonts } from '../skins/skinFonts.ts'
import { defaultWalkSkin } from '../skins/walkSkins.ts'
import { drawCard } from './drawCard.ts'
import { ShareCard } from './ShareCard.tsx'
import { shareCardStyles } from './shareCardStyles.ts'

interface RandomWalkShareCardProps {
  note: Note
  heading: string
  excerpt: string
  onClose: () => void
}

/** Lays a note out as a printed card, and saves it as a picture. */
export function RandomWalkShareCard({ note, heading, excerpt, onClose }: RandomWalkShareCardProps) {
  const { t } = useTranslation()
  const layer = useRef<HTMLDivElement>(null)
  const card = useRef<HTMLElement>(null)
  const [style, setStyle] = useState(shareCardStyles[0])
  const [isSaving, setSaving] = useState(false)
  const [isClosing, setClosing] = useState(false)
  const close = () => setClosing(true)
  const isTopmost = useOverlayBack(!isClosing, close)
  useModal(layer, !isClosing)
  useOverlayKeys(!isClosing, isTopmost, ({ key }) => {
    if (key === 'Escape') close()
  })
  // The card is set in the same typefaces as the first skin.
  useEffect(() => void loadSkinFonts(defaultWalkSkin), [])

  async function save() {
    if (!card.current) return
    setSaving(true)
    try {
      const picture = await drawCard(card.current)
      void saveBlob(picture, `quenzo-${formatDate(new Date(note.createdAt), 'YYYY-MM-DD')}.png`)
    } catch (error) {
      console.warn('The card could not be drawn:', error)
    }
    setSaving(false)
  }

  return (
    <div
      ref={layer}
      className="share"
      role="dialog"
      aria-modal="true"
      aria-label={t('save-as-image')}
      tabIndex={-1}
      data-closing={isClosing || undefined}
      inert={isClosing}
    >
      <div
        className="share-panel"
        onAnimationEnd={({ target, currentTarget }) => {
          if (isClosing && target === currentTarget) onClose()
        }}
      >
        <header className="share-head">
          <p>MAKE IT YOURS</p>
          <h2>{t('save-as-image')}</h2>
          <IconButton
            tooltip="close"
            icon="tabler:x"
            size={18}
            containerSize={40}
            classNames={{ base: 'share-close' }}
            onClick={close}
          />
        </header>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it */}
        <section className="share-preview" aria-label={heading} tabIndex={0}>
          <ShareCard ref={card} note={note} heading={heading} excerpt={excerpt} style={style} />
        </section>
        <div className="share-styles">
          {shareCardStyles.map((choice) => (
            <button
              key={choice.id}
              type="button"
              aria-pressed={choice === style}
              onClick={() => setStyle(choice)}
            >
              <i className={choice.theme} data-share-style={choice.id} />
              {t(choice.name)}
            </button>
          ))}
        </div>
        <footer className="share-foot">
          <AsyncButton
            className="share-save"
            size="sm"
            variant="primary"
            isLoading={isSaving}
            startContent={<Icon icon="tabler:download" width={16} animationTrigger="hover" />}
            onClick={() => void save()}
          >
            {t('save-png')}
          </AsyncButton>
        </footer>
      </div>
    </div>
  )
}

/*
 * Shows a KeepsakeCard in a full-size modal and fills it from a localized species and one of its
 * forms. The parent owns the open state, and both the modal and the close button ask it to close
 * through onClose.
 */
import { textIn } from '../../texts/textPair.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { LocalizedSpecies } from '../catalogue/localizedSpecies.ts'
import { KeepsakeCard } from './KeepsakeCard.tsx'

interface KeepsakeViewProps {
  isOpen: boolean
  onClose: () => void
  locale: string
  species: LocalizedSpecies
  /**
   * The form supplies the card's name and level, while the index, lore and stats come from the
   * species and are the same for each of its forms.
   */
  form: LocalizedSpecies['forms'][number]
}

/** Shows a species' card above the dialog. */
export function KeepsakeView({ isOpen, onClose, locale, species, form }: KeepsakeViewProps) {
  const text = textIn(locale)
  return (
    <BackAwareModal
      isOpen={isOpen}
      onOpenChange={(next) => {
        // Only closing is reported. Opening is up to the parent, through isOpen.
        if (!next) onClose()
      }}
      size="full"
      placement="center"
      backdrop="blur"
      hideCloseButton
      className="light keepsake-view"
      classNames={{ wrapper: 'keepsake-wrapper' }}
      aria-label={text({ en: `${form.name} keepsake card`, zh: `${form.name}纪念卡片` })}
    >
      <KeepsakeCard
        speciesId={species.id}
        form={form.level}
        formCount={species.formCount}
        name={form.name}
        index={species.index}
        lore={species.lore}
        locale={locale}
        stats={species.stats}
      />
      <Button
        size="icon"
        variant="ghost"
        className="panel-close"
        aria-label={text({ en: 'Close card', zh: '关闭卡片' })}
        onClick={onClose}
      >
        <IconlyFlatIcon name="close" width={18} />
      </Button>
    </BackAwareModal>
  )
}

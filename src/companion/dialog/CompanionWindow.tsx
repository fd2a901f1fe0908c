import { useEffect, useEffectEvent } from 'react'
import { onSearchHit } from '../../transport/event.ts'
import { useLanguageTag } from '../catalogue/companionLanguage.ts'
import { useCompanionChanges } from '../state/useCompanionChanges.ts'
import { useCompanion, useSharedCompanion } from '../useCompanion.ts'
import { CompanionDialog } from './CompanionDialog.tsx'

interface CompanionWindowProps {
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
}

/** Connects the dialog with the user's companions and their mutations. */
export function CompanionWindow({ isOpen, onOpenChange }: CompanionWindowProps) {
  const guide = useSharedCompanion().dialog?.guide
  const { state, hasFailed, refresh } = useCompanion()
  const { isPending, adopt, setActive, updatePreferences, updateThresholds } = useCompanionChanges()

  function close() {
    onOpenChange(false)
    guide?.onContinue?.()
  }
  const closeForHit = useEffectEvent(() => isOpen && close())
  useEffect(() => onSearchHit(() => closeForHit()), [])

  return (
    <CompanionDialog
      isOpen={isOpen}
      guide={guide}
      onClose={close}
      locale={useLanguageTag()}
      state={state}
      onRetry={hasFailed ? () => void refresh() : undefined}
      pending={isPending}
      onAdopt={(speciesId) => adopt({ speciesId })}
      onSetActive={(adoptionId) => setActive({ adoptionId })}
      onUpdatePreferences={updatePreferences}
      onUpdateThresholds={(adoptionId, thresholds) => updateThresholds({ adoptionId, thresholds })}
    />
  )
}

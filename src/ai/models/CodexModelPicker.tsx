import './codexModels.css'
import { observer } from 'mobx-react-lite'
import { type CSSProperties, useEffect } from 'react'
import { CodexModels } from '../../agents/runs/CodexModels.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { ModelPickerProps } from './ModelPickerProps.ts'
import { ProviderIcon } from './ProviderIcon.tsx'

/** Chooses the model, reasoning effort and speed of Codex on this computer. */
export const CodexModelPicker = observer(function CodexModelPicker({
  variant = 'header',
  className,
  portalContainer,
}: ModelPickerProps) {
  const { t } = useTranslation()
  const store = RootStore.Get(CodexModels)
  useEffect(() => void store.loadCodexModels(), [store])
  const { selectedCodexModelOption: selected, fastTier } = store
  if (!selected) {
    return store.codexModelsStatus === 'loading' && <span className="text-muted text-sm">Codex…</span>
  }
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        className={classes('quenzo-ai-model-trigger', className)}
        data-variant={variant}
        aria-label={t('choose-codex-model')}
      >
        <ProviderIcon provider="openai" />
        <span className="truncate">{selected.displayName}</span>
        <IconlyFlatIcon name="chevron-down" width={14} />
      </DropdownMenuTrigger>
      <DropdownMenuContent
        align="start"
        sideOffset={5}
        className="ai-model-menu"
        portalContainer={portalContainer}
      >
        <DropdownMenuRadioGroup
          value={selected.model}
          onValueChange={(model: string) => store.selectCodexModel(model)}
        >
          {store.codexModels.map(({ id, model, displayName }) => (
            <DropdownMenuRadioItem key={id} value={model} closeOnClick>
              <span className="truncate">{displayName}</span>
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
        {selected.supportedReasoningEfforts.length > 0 && (
          <>
            <DropdownMenuSeparator />
            <ReasoningEfforts />
          </>
        )}
        {fastTier && (
          <>
            <DropdownMenuSeparator />
            <DropdownMenuCheckboxItem
              checked={store.selectedCodexServiceTier.value === fastTier}
              onCheckedChange={() => store.toggleCodexFastMode()}
            >
              <Icon icon="tabler:bolt" width={18} />
              {t('codex-fast-mode')}
            </DropdownMenuCheckboxItem>
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
})

/** A slider with a stop for each reasoning effort. */
const ReasoningEfforts = observer(function ReasoningEfforts() {
  const { t } = useTranslation()
  const store = RootStore.Get(CodexModels)
  const { supportedReasoningEfforts: efforts = [], defaultReasoningEffort = '' } =
    store.selectedCodexModelOption ?? {}
  const current = store.selectedCodexReasoningEffort.value || defaultReasoningEffort
  const nameOf = (effort: string) => t(`reasoning-effort-${effort}`, effort)
  const index = Math.max(
    0,
    efforts.findIndex(({ reasoningEffort }) => reasoningEffort === current),
  )
  const scale: CSSProperties & Record<`--${string}`, number> = {
    '--stops': efforts.length,
    '--filled': efforts.length > 1 ? index / (efforts.length - 1) : 1,
  }
  return (
    <>
      <p className="codex-effort">
        {t('reasoning-effort')}
        <span>{nameOf(current)}</span>
      </p>
      <DropdownMenuRadioGroup
        className="codex-efforts"
        style={scale}
        aria-label={t('reasoning-effort')}
        value={efforts[index]?.reasoningEffort}
        onValueChange={(effort: string) => store.selectCodexReasoningEffort(effort)}
      >
        {efforts.map(({ reasoningEffort, description }) => (
          <DropdownMenuRadioItem
            key={reasoningEffort}
            value={reasoningEffort}
            aria-label={nameOf(reasoningEffort)}
            title={[nameOf(reasoningEffort), description].filter(Boolean).join(' · ')}
          />
        ))}
      </DropdownMenuRadioGroup>
    </>
  )
})

import { observer } from 'mobx-react-lite'
import { Fragment, useEffect, useRef } from 'react'
import type { ChatModelOption } from '../../contracts/ai/models.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { isChinese } from '../../texts/language.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuGroup,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { questionField } from '../composer/writeOn.ts'
import type { ModelPickerProps } from './ModelPickerProps.ts'
import { accountName, formatModelName } from './modelNames.ts'
import { ProviderIcon } from './ProviderIcon.tsx'

/** Chooses the account's chat model. */
export const ChatModelPicker = observer(function ChatModelPicker({
  variant = 'header',
  className,
  portalContainer,
}: ModelPickerProps) {
  const { t, language } = useTranslation()
  const store = RootStore.Get(AiStore)
  useEffect(() => void store.loadChatModels(), [store])
  const hasChosen = useRef(false)
  if (!store.canSelectChatModel) return null

  const groupOf = (model: ChatModelOption) => accountName(model, store.chatModels, isChinese(language))
  const nameOf = (model: ChatModelOption) => `${groupOf(model)} · ${formatModelName(model.name)}`
  const groups = Map.groupBy(store.chatModels, (model) => `${model.provider ?? 'custom'}:${groupOf(model)}`)
  const selected = store.selectedChatModelOption
  return (
    <DropdownMenu
      onOpenChange={(_, details) => {
        hasChosen.current = details?.reason === 'item-press'
      }}
    >
      <DropdownMenuTrigger
        className={classes('quenzo-ai-model-trigger', className)}
        data-variant={variant}
        aria-label={t('label-and-value', { label: t('switch-ai-model'), value: nameOf(selected) })}
        title={nameOf(selected)}
      >
        <ProviderIcon provider={selected.provider ?? ''} fallbackLabel={selected.label} />
        <span className="truncate">{formatModelName(selected.name)}</span>
        <IconlyFlatIcon name="chevron-down" width={14} />
      </DropdownMenuTrigger>
      <DropdownMenuContent
        align="start"
        sideOffset={6}
        className="ai-model-menu"
        portalContainer={portalContainer}
        finalFocus={() => (hasChosen.current ? questionField() : null)}
      >
        <DropdownMenuRadioGroup value={selected.id} onValueChange={(id: string) => store.selectChatModel(id)}>
          {[...groups.entries()].map(([key, models], index) => (
            <Fragment key={key}>
              {index > 0 && <DropdownMenuSeparator />}
              <DropdownMenuGroup>
                <DropdownMenuLabel>{models[0] && groupOf(models[0])}</DropdownMenuLabel>
                {models.map((model) => (
                  <DropdownMenuRadioItem
                    key={model.id}
                    value={model.id}
                    closeOnClick
                    label={nameOf(model).replace(' · ', ' ')}
                    aria-label={nameOf(model)}
                    title={model.supportsVision ? `${nameOf(model)} · ${t('vision')}` : nameOf(model)}
                  >
                    <ProviderIcon provider={model.provider ?? ''} fallbackLabel={model.label} />
                    <span className="truncate">{formatModelName(model.name)}</span>
                  </DropdownMenuRadioItem>
                ))}
              </DropdownMenuGroup>
            </Fragment>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
})

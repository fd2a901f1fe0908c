import './settings.css'
import { useState } from 'react'
import {
  type CompanionAdoption,
  type CompanionPreferences,
  defaultPreferences,
} from '../../contracts/companion/companion.ts'
import { clamp } from '../../platform/clamp.ts'
import { isDesktopApp } from '../../platform/desktopShell.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { type TextPair, textIn } from '../../texts/textPair.ts'
import { Select } from '../../ui/controls/fields/Select.tsx'
import { Slider } from '../../ui/controls/fields/Slider.tsx'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { setCompanionClickAction, useCompanionClickAction } from './companionClickAction.ts'
import { GrowthMilestones } from './GrowthMilestones.tsx'

interface CompanionSettingsProps {
  locale: string
  preferences: CompanionPreferences
  /** The active companion. */
  adoption?: CompanionAdoption
  pending: boolean
  onUpdate: (change: Partial<CompanionPreferences>) => void
  onUpdateThresholds: (adoptionId: string, thresholds: number[]) => void
}

const switches: { key: 'showFloating' | 'soundEnabled' | 'animationsEnabled'; label: TextPair }[] = [
  { key: 'showFloating', label: { en: 'Show companion', zh: '显示萌伴' } },
  { key: 'soundEnabled', label: { en: 'Spark sound', zh: '灵光提示音' } },
  { key: 'animationsEnabled', label: { en: 'Play animations', zh: '播放动画' } },
]

const onlyWide = { en: 'Only in wide windows, not on phones.', zh: '仅在较宽的窗口中显示，手机上不显示。' }

const rewards: { key: `${string}Reward` & keyof CompanionPreferences; label: TextPair }[] = [
  { key: 'noteCreatedReward', label: { en: 'New note', zh: '新建笔记' } },
  { key: 'noteUpdatedReward', label: { en: 'Edited note', zh: '修改笔记' } },
  { key: 'aiAnsweredReward', label: { en: 'Completed AI answer', zh: 'AI 完整回答' } },
  { key: 'appActivityReward', label: { en: 'App activity', zh: 'App 活动' } },
]

export function CompanionSettings(props: CompanionSettingsProps) {
  const { locale, preferences, adoption, onUpdate } = props
  const text = textIn(locale)
  const isOff = !preferences.enabled
  const isPhone = !useMediaQuery(wideScreen)
  return (
    <div className="companion-settings">
      <section>
        <header>
          <h3>{text({ en: 'Presence', zh: '陪伴方式' })}</h3>
          <Switch
            label={text({ en: 'Enable', zh: '启用萌伴' })}
            aria-label={text({ en: 'Enable companions', zh: '启用萌伴' })}
            isOn={preferences.enabled}
            onChange={(enabled) => onUpdate({ enabled })}
          />
        </header>
        <p>
          {text({
            en: 'Turn this off to stop earning Sparks. Hiding the companion only changes its visibility.',
            zh: '关闭后不再记录灵光；隐藏萌伴只影响显示，不影响成长。',
          })}
        </p>
        <fieldset
          className="companion-presence"
          aria-label={text({ en: 'Companion presence settings', zh: '萌伴显示与反馈设置' })}
          disabled={isOff}
          data-off={isOff || undefined}
        >
          {isDesktopApp() && <ClickAction locale={locale} isOff={isOff} />}
          {switches.map(({ key, label }) => (
            <Switch
              key={key}
              label={text(label)}
              hint={isPhone && key === 'showFloating' && text(onlyWide)}
              isOn={preferences[key]}
              disabled={isOff}
              onChange={(isOn) => onUpdate({ [key]: isOn })}
            />
          ))}
          <DisplaySize locale={locale} saved={preferences.displaySize} isOff={isOff} onSave={onUpdate} />
        </fieldset>
      </section>

      <section aria-disabled={isOff} data-off={isOff || undefined}>
        <h3>{text({ en: 'Sparks per activity', zh: '每次获得的灵光' })}</h3>
        <p>
          {text({
            en: 'Sparks follow your active companion. Choose 0–10; use 0 to exclude an activity.',
            zh: '灵光会跟随当前萌伴。数值可设为 0–10，设为 0 即不计入成长。',
          })}
        </p>
        <div className="companion-numbers">
          {rewards.map(({ key, label }) => (
            <RewardField
              key={key}
              label={text(label)}
              saved={preferences[key]}
              disabled={isOff}
              onChange={(points) => onUpdate({ [key]: points })}
            />
          ))}
        </div>
      </section>

      {adoption && !adoption.completedAt && (
        <GrowthMilestones
          locale={locale}
          adoption={adoption}
          isOff={isOff}
          isSaving={props.pending}
          onSave={(thresholds) => props.onUpdateThresholds(adoption.id, thresholds)}
        />
      )}
    </div>
  )
}

function ClickAction({ locale, isOff }: { locale: string; isOff: boolean }) {
  const text = textIn(locale)
  return (
    <Select
      label={text({ en: 'Click desktop companion', zh: '点击桌面萌伴' })}
      value={useCompanionClickAction()}
      disabled={isOff}
      options={[
        { value: 'main', label: text({ en: 'Open main window (default)', zh: '打开主窗口（默认）' }) },
        { value: 'chat', label: text({ en: 'Open AI chat', zh: '打开 AI 聊天' }) },
      ]}
      onValueChange={setCompanionClickAction}
    />
  )
}

interface DisplaySizeProps {
  locale: string
  saved?: number
  isOff: boolean
  onSave: (change: Partial<CompanionPreferences>) => void
}

/** Saves when the slider is released. */
function DisplaySize({ locale, saved = defaultPreferences.displaySize, isOff, onSave }: DisplaySizeProps) {
  const text = textIn(locale)
  /** Keeps the released value until the saved one changes. */
  const [moved, setMoved] = useState({ from: saved, size: saved })
  return (
    <Slider
      label={text({ en: 'Companion size', zh: '萌伴大小' })}
      value={moved.from === saved ? moved.size : saved}
      min={80}
      max={160}
      step={4}
      disabled={isOff}
      format={(size) => `${size}px`}
      ends={[text({ en: 'Small', zh: '小' }), text({ en: 'Large', zh: '大' })]}
      onChange={(size) => setMoved({ from: saved, size })}
      onCommit={(displaySize) => {
        if (displaySize !== saved) onSave({ displaySize })
      }}
    />
  )
}

interface RewardFieldProps {
  label: string
  saved: number
  disabled: boolean
  onChange: (points: number) => void
}

/** Saves each whole number, and keeps the typed text until blur. An emptied field is no zero. */
function RewardField({ label, saved, disabled, onChange }: RewardFieldProps) {
  const [typed, setTyped] = useState<string>()
  return (
    <TextField
      type="number"
      inputMode="numeric"
      min={0}
      max={10}
      label={label}
      value={typed ?? saved}
      disabled={disabled}
      onChange={({ target }) => {
        setTyped(target.value)
        const points = clamp(Number(target.value), 0, 10)
        if (target.value && Number.isInteger(points)) onChange(points)
      }}
      onBlur={() => setTyped(undefined)}
    />
  )
}

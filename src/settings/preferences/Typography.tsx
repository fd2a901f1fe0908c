import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import {
  applyGlobalFont,
  clampFontSize,
  clampFontWeight,
  DEFAULT_FONT_SIZE,
  DEFAULT_FONT_WEIGHT,
} from '../../stores/fonts/globalFont.ts'
import { userSettings } from '../../stores/user/userSettings.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Slider } from '../../ui/controls/fields/Slider.tsx'
import { savePreference } from '../savePreference.ts'

/** Global font size and weight. Applied while dragging, saved on release. */
export const Typography = observer(function Typography() {
  const { t } = useTranslation()
  const { globalFontSize, globalFontWeight } = userSettings.value ?? {}
  const [size, setSize] = useState(clampFontSize(globalFontSize))
  const [weight, setWeight] = useState(clampFontWeight(globalFontWeight))
  useEffect(() => {
    setSize(clampFontSize(globalFontSize))
    setWeight(clampFontWeight(globalFontWeight))
  }, [globalFontSize, globalFontWeight])

  function show(nextSize: number, nextWeight: number) {
    setSize(nextSize)
    setWeight(nextWeight)
    applyGlobalFont(nextSize, nextWeight)
  }
  function reset() {
    show(DEFAULT_FONT_SIZE, DEFAULT_FONT_WEIGHT)
    void savePreference('globalFontSize', DEFAULT_FONT_SIZE)
    void savePreference('globalFontWeight', DEFAULT_FONT_WEIGHT)
  }

  return (
    <div className="typography">
      <Slider
        label={t('font-size')}
        value={size}
        min={13}
        max={20}
        format={(value) => t('pixels', { value: `${value}` })}
        onChange={(next) => show(next, weight)}
        onCommit={(next) => void savePreference('globalFontSize', next)}
      />
      <Slider
        label={t('font-weight')}
        value={weight}
        min={300}
        max={700}
        step={100}
        onChange={(next) => show(size, next)}
        onCommit={(next) => void savePreference('globalFontWeight', next)}
      />
      <p className="typography-preview" style={{ fontSize: size, fontWeight: weight }}>
        {t('typography-preview')}
      </p>
      {(size !== DEFAULT_FONT_SIZE || weight !== DEFAULT_FONT_WEIGHT) && (
        <Button size="sm" variant="ghost" className="self-start" onClick={reset}>
          {t('reset-to-default')}
        </Button>
      )}
    </div>
  )
})

import { type ChangeEvent, useState } from 'react'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { savePreference } from '../savePreference.ts'
import { useLeaveField } from '../useLeaveField.ts'

export interface TextSettingOptions {
  settingKey: string
  /** Converts the text to the stored value. Defaults to the text itself. */
  toValue?: (typed: string) => unknown
  save?: (key: string, value: unknown) => unknown
}

/** Props of a field that saves a setting on blur. Call it in an observer. */
export function useTextSetting({
  settingKey,
  toValue = (typed) => typed,
  save = savePreference,
}: TextSettingOptions) {
  const stored = RootStore.Get(QuenzoStore).config.value?.[settingKey]
  /** Undefined unless the field is being edited. */
  const [typed, setTyped] = useState<string>()
  const onBlur = useLeaveField(() => {
    if (typed === undefined) return
    setTyped(undefined)
    const value = toValue(typed)
    if (value !== (stored ?? '')) void save(settingKey, value)
  })
  return {
    value: typed ?? String(stored || ''),
    onChange: ({ target }: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => setTyped(target.value),
    onBlur,
  }
}

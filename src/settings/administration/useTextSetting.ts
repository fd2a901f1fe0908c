import { type ChangeEvent, useState } from 'react'
import type { SettingKey } from '../../contracts/settings/userConfig.ts'
import { userSettings } from '../../stores/user/userSettings.ts'
import { saveText } from '../savePreference.ts'
import { useLeaveField } from '../useLeaveField.ts'

export interface TextSettingOptions {
  settingKey: SettingKey
  /** Converts the text to the stored value. Defaults to the text itself. */
  toValue?: (typed: string) => unknown
  /** Resolves to whether it succeeded. */
  save?: (key: SettingKey, value: unknown) => Promise<boolean>
}

/** Props of a field that saves a setting on blur. Call it in an observer. */
export function useTextSetting({
  settingKey,
  toValue = (typed) => typed,
  save = saveText,
}: TextSettingOptions) {
  const stored = userSettings.value?.[settingKey]
  /** Undefined unless the field is being edited. */
  const [typed, setTyped] = useState<string>()
  const onBlur = useLeaveField(async () => {
    if (typed === undefined) return
    const value = toValue(typed)
    if (value === (stored ?? '')) return setTyped(undefined)
    // After a refusal the text stays, and the next blur tries again.
    if (await save(settingKey, value)) setTyped((current) => (current === typed ? undefined : current))
  })
  return {
    value: typed ?? String(stored || ''),
    onChange: ({ target }: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => setTyped(target.value),
    onBlur,
  }
}

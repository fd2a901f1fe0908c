import { observer } from 'mobx-react-lite'
import type { ComponentProps } from 'react'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { type TextSettingOptions, useTextSetting } from './useTextSetting.ts'

type TextSettingProps = TextSettingOptions &
  Omit<ComponentProps<typeof TextField>, 'value' | 'onChange' | 'onBlur' | 'trailing'>

export const TextSetting = observer(function TextSetting({
  settingKey,
  toValue,
  save,
  ...rest
}: TextSettingProps) {
  const field = useTextSetting({ settingKey, toValue, save })
  const Field = rest.type === 'password' ? PasswordField : TextField
  return <Field {...rest} {...field} />
})

import { DirectionProvider } from '@base-ui/react/direction-provider'
import type { ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'

/** What every control needs around it: which way the text of the chosen language runs. */
export function UiKitProvider({ children }: { children: ReactNode }) {
  const { i18n } = useTranslation()
  return <DirectionProvider direction={i18n.dir()}>{children}</DirectionProvider>
}

import { DirectionProvider } from '@base-ui/react/direction-provider'
import type { ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'

/** Provides the text direction of the current language to the controls. */
export function UiKitProvider({ children }: { children: ReactNode }) {
  const { language } = useTranslation()
  return <DirectionProvider direction={language === 'ar' ? 'rtl' : 'ltr'}>{children}</DirectionProvider>
}

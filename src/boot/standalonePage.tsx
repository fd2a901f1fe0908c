import type { ComponentType, ReactElement } from 'react'
import { bootPath } from '../platform/bootPath.ts'
import { onDemand } from '../ui/controls/onDemand.tsx'

/** Pages that need no session. They load neither the application nor the session gate. */
const pages: Record<string, ComponentType> = {
  '/reset-password': onDemand(
    async () => (await import('../session/ResetPasswordPage.tsx')).ResetPasswordPage,
  ),
}

export function pickStandalonePage(): ReactElement | undefined {
  const Page = pages[bootPath]
  return Page && <Page />
}

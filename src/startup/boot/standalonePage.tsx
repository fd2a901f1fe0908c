import { type ComponentType, lazy, type ReactElement } from 'react'
import { bootPath } from './bootPath.ts'

const page = (load: () => Promise<ComponentType>) => lazy(async () => ({ default: await load() }))

/** Pages that need no session. They load neither the application nor the session gate. */
const pages: Record<string, ComponentType> = {
  '/reset-password': page(async () => (await import('../session/ResetPasswordPage.tsx')).ResetPasswordPage),
}

export function pickStandalonePage(): ReactElement | undefined {
  const Page = pages[bootPath]
  return Page && <Page />
}

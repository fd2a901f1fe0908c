import { isDesktopApp } from './desktopShell.ts'

const secondaryWindows = ['quicktool', 'desktop-companion', 'desktop-app-window'] as const

type WindowMode = 'main' | (typeof secondaryWindows)[number]

/** The desktop shell opens secondary windows with this client. They are recognised by their path. */
export function windowMode(path: string): WindowMode {
  return (isDesktopApp() && secondaryWindows.find((mode) => path.startsWith(`/${mode}`))) || 'main'
}

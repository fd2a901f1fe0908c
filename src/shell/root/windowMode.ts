import { isDesktopApp } from '../../platform/desktopShell.ts'

const smallWindows = ['quicktool', 'desktop-companion', 'desktop-app-window'] as const

type WindowMode = 'main' | (typeof smallWindows)[number]

/** The desktop application opens small windows on this client too; their addresses say what each is for. */
export function windowMode(path: string): WindowMode {
  return (isDesktopApp() && smallWindows.find((mode) => path.startsWith(`/${mode}`))) || 'main'
}

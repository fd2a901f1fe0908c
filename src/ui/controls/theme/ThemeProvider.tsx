import {
  createContext,
  type ReactNode,
  use,
  useCallback,
  useInsertionEffect,
  useMemo,
  useState,
  useSyncExternalStore,
} from 'react'
import { mediaQuery } from '../../../platform/mediaQuery.ts'
import { showTheme } from './shownTheme.ts'
import { rememberedTheme, rememberTheme, type Theme, type ThemeChoice } from './themeChoice.ts'

interface ThemeState {
  /** What the user has chosen. */
  theme: ThemeChoice
  /** What is on screen. */
  resolvedTheme: Theme
  /** Shows the theme and remembers it on this device. */
  setTheme: (choice: ThemeChoice) => void
}

const ThemeContext = createContext<ThemeState | undefined>(undefined)

const systemDark = mediaQuery('(prefers-color-scheme: dark)')

interface ThemeProviderProps {
  /** Holds until the user chooses one. */
  defaultTheme?: ThemeChoice
  /** Shown whatever the user has chosen, which stays remembered. */
  forcedTheme?: Theme
  children?: ReactNode
}

/** Shows the application in the theme that its user has chosen. */
export function ThemeProvider({ defaultTheme = 'dark', forcedTheme, children }: ThemeProviderProps) {
  const [theme, setChosen] = useState(() => rememberedTheme() ?? defaultTheme)
  const systemTheme = useSyncExternalStore(systemDark.subscribe, systemDark.matches) ? 'dark' : 'light'
  const resolvedTheme = forcedTheme ?? (theme === 'system' ? systemTheme : theme)

  // Before any other effect: screens read the new theme's colours in theirs.
  useInsertionEffect(() => showTheme(resolvedTheme), [resolvedTheme])

  const setTheme = useCallback((choice: ThemeChoice) => {
    rememberTheme(choice)
    setChosen(choice)
  }, [])
  const state = useMemo(() => ({ theme, resolvedTheme, setTheme }), [theme, resolvedTheme, setTheme])
  return <ThemeContext value={state}>{children}</ThemeContext>
}

export function useTheme(): ThemeState {
  const state = use(ThemeContext)
  if (!state) throw new Error('useTheme must be used inside ThemeProvider')
  return state
}

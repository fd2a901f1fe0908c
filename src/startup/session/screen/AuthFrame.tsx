import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { desktopShell } from '../../../platform/desktopShell.ts'
import { siteUrl } from './siteUrl.ts'

const legalPages = [
  { text: 'terms', path: '/terms-and-conditions' },
  { text: 'privacy', path: '/privacy-policy' },
]

/** The page around the forms. It has its own light colours, also inside the dark theme. */
export function AuthFrame({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <div className="auth-screen light flex min-h-dvh flex-col bg-background pt-[calc(env(safe-area-inset-top)+var(--desktop-titlebar-height,0px))] pr-[env(safe-area-inset-right)] pb-[env(safe-area-inset-bottom)] pl-[env(safe-area-inset-left)] text-foreground text-sm">
      <header
        className="auth-window-header px-6 pt-6 md:px-8"
        data-desktop-platform={desktopShell()?.platform}
      >
        <a className="inline-block rounded-sm" href="/" aria-label="Quenzo home">
          <img src="/logo-light-title.png" alt="Quenzo" width="118" height="30" />
        </a>
      </header>
      <main className="mx-auto flex w-full max-w-107 flex-1 flex-col gap-6 px-6 pt-[8vh] pb-10 md:pt-[11vh]">
        {children}
      </main>
      <nav aria-label="Legal" className="flex justify-center gap-6 pb-6 text-muted text-xs">
        {legalPages.map(({ text, path }) => (
          <a
            key={path}
            className="inline-flex items-center rounded-sm underline-offset-4 hover:text-foreground hover:underline max-md:min-h-10"
            href={siteUrl(path)}
            target="_blank"
            rel="noreferrer"
          >
            {t(text)}
          </a>
        ))}
      </nav>
    </div>
  )
}

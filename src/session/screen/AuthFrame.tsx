import type { ReactNode, Ref } from 'react'
import { desktopShell } from '../../platform/desktopShell.ts'
import { useTranslation } from '../../texts/useTranslation.ts'

/** The product's web site. Without one there are no pages for the legal row. */
const site: string | undefined = import.meta.env.VITE_SITE_ORIGIN

const legalPages = [
  { text: 'terms', path: '/terms-and-conditions' },
  { text: 'privacy', path: '/privacy-policy' },
]

function LegalRow({ site }: { site: string }) {
  const { t } = useTranslation()
  return (
    <nav aria-label="Legal" className="flex justify-center gap-6 pb-6 text-muted text-xs">
      {legalPages.map(({ text, path }) => (
        <a
          key={path}
          className="inline-flex items-center rounded-sm underline-offset-4 hover:text-foreground hover:underline max-md:min-h-10"
          href={new URL(path, site).href}
          target="_blank"
          rel="noreferrer"
        >
          {t(text)}
        </a>
      ))}
    </nav>
  )
}

interface AuthFrameProps {
  /** What holds the children. */
  ref: Ref<HTMLElement>
  children: ReactNode
}

/** The page around the forms. It has its own light colours, also inside the dark theme. */
export function AuthFrame({ ref, children }: AuthFrameProps) {
  return (
    <div className="auth-screen light flex min-h-dvh flex-col bg-background pt-[calc(env(safe-area-inset-top)+var(--desktop-titlebar-height,0px))] pr-[env(safe-area-inset-right)] pb-[env(safe-area-inset-bottom)] pl-[env(safe-area-inset-left)] text-foreground text-sm">
      <header
        className="auth-window-header px-6 pt-6 md:px-8"
        data-desktop-platform={desktopShell()?.platform}
      >
        <a className="inline-flex items-center rounded-sm max-md:min-h-10" href="/" aria-label="Quenzo home">
          <img src="/logo-light-title.png" alt="Quenzo" width="118" height="30" />
        </a>
      </header>
      <main
        ref={ref}
        className="mx-auto flex w-full max-w-107 flex-1 flex-col gap-6 px-6 pt-[8vh] pb-10 md:pt-[11vh]"
      >
        {children}
      </main>
      {site && <LegalRow site={site} />}
    </div>
  )
}

import { useTranslation } from 'react-i18next'
import { signOutUser, useSession } from '../../startup/session/auth.ts'
import { Button } from '../controls/Button.tsx'
import { NoteTexts } from './NoteTexts.tsx'

export function HomePage() {
  const { t } = useTranslation()
  const { data } = useSession()
  return (
    <div className="min-h-dvh bg-background text-foreground">
      <div className="mx-auto flex max-w-2xl flex-col px-5 pt-6 pb-16 sm:pt-12">
        <header className="mb-4 flex items-center gap-3 sm:mb-8">
          <img src="/logo.png" alt="" width="32" height="32" />
          <h1 className="min-w-0 flex-1 truncate font-semibold text-xl tracking-tight">
            {t('hello-name', { name: data?.user.name })}
          </h1>
          <Button variant="ghost" className="-me-3.5" onClick={signOutUser}>
            {t('logout')}
          </Button>
        </header>
        <main className="flex flex-col">
          <NoteTexts />
        </main>
      </div>
    </div>
  )
}

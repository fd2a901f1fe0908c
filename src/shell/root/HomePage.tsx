import { useTranslation } from 'react-i18next'
import { signOutUser, useSession } from '../../startup/session/auth.ts'
import { Button } from '../controls/Button.tsx'

export function HomePage() {
  const { t } = useTranslation()
  const { data } = useSession()
  return (
    <main className="flex min-h-dvh flex-col items-center justify-center gap-8 bg-background px-6 text-foreground">
      <img src="/logo.png" alt="" width="56" height="56" />
      <h1 className="max-w-full text-balance text-center font-semibold text-3xl tracking-tight [overflow-wrap:anywhere]">
        {t('hello-name', { name: data?.user.name })}
      </h1>
      <Button onClick={signOutUser}>{t('logout')}</Button>
    </main>
  )
}

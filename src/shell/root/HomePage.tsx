import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'
import { ScrollArea } from '../../feed/ScrollArea.tsx'
import { useSession } from '../../startup/session/auth.ts'
import { NoteTexts } from './NoteTexts.tsx'

export function HomePage() {
  const { t } = useTranslation()
  const { data } = useSession()
  const { pathname } = useLocation()
  return (
    <ScrollArea className="h-full" fixMobileTopBar>
      <div className="mx-auto flex max-w-2xl flex-col px-5 pt-2 pb-[calc(--spacing(8)+var(--bottom-bar-room))] sm:pt-6">
        {pathname === '/' && (
          <h2 className="truncate pb-2 font-semibold text-2xl tracking-tight">
            {t('hello-name', { name: data?.user.name })}
          </h2>
        )}
        <NoteTexts />
      </div>
    </ScrollArea>
  )
}

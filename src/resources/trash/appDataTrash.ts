import { useInfiniteQuery, useMutation, useQueryClient } from '@tanstack/react-query'
import type { AppTrashEntry } from '../../contracts/apps/appRecord.ts'
import { isChinese } from '../../texts/language.ts'
import { useApi } from '../../transport/api.tsx'

const labels = new Map([
  ['cloud.quenzo.habits', { en: 'Habit Tracker', zh: '习惯追踪' }],
  ['cloud.quenzo.kanban', { en: 'Kanban', zh: 'Quenzo 看板' }],
  ['cloud.quenzo.memory-cards', { en: 'Memory Cards', zh: '记忆卡' }],
  ['cloud.quenzo.mind-map', { en: 'Mind Map', zh: 'Quenzo 导图' }],
  ['cloud.quenzo.pomodoro', { en: 'Pomodoro', zh: '番茄钟' }],
  ['cloud.quenzo.radio', { en: 'Radio', zh: '网络电台' }],
  ['cloud.quenzo.vault', { en: 'Vault', zh: '密码库' }],
])

/** The name of one of our Apps, known without its release. */
export const appEntityLabel = (appId: string, language: string, fallback: string) =>
  labels.get(appId)?.[isChinese(language) ? 'zh' : 'en'] ?? fallback

const oneLine = (text: string) => text.replace(/\s+/g, ' ').trim()

/** What a row shows: the text only if it says more than the title. */
export function trashEntryTexts({ title, text }: Pick<AppTrashEntry, 'title' | 'text'>) {
  const heading = title.trim()
  const whole = oneLine(text)
  const body = heading && whole.endsWith(heading) ? whole.slice(0, -heading.length).trim() : whole
  return { heading, body: body === heading ? '' : body }
}

/** The records that Apps have deleted. */
export const useAppDataTrash = () =>
  useInfiniteQuery(
    useApi().appInstallation.trash.infiniteQueryOptions(
      { limit: 20 },
      // Apps delete records without telling this page.
      { getNextPageParam: ({ nextCursor }) => nextCursor, staleTime: 0 },
    ),
  )

export function useRestoreAppEntity() {
  const { appInstallation, search } = useApi()
  const client = useQueryClient()
  return useMutation(
    appInstallation.restoreEntity.mutationOptions({
      meta: { failure: 'operation-failed' },
      // Also after a refusal: the App may have changed the record, and the next press needs its new version.
      onSettled: () =>
        Promise.all(
          [appInstallation.trash, search].map((calls) => client.invalidateQueries(calls.pathFilter())),
        ),
    }),
  )
}

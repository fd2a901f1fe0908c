import { useMutation } from '@tanstack/react-query'
import { useCallback, useEffect, useEffectEvent, useState } from 'react'
import type { BlogDomainStatus, BlogRecord, BlogSettings } from '../../../contracts/publishing/blog.ts'
import { mergeFields } from '../../../platform/mergeFields.ts'
import { isSame } from '../../../platform/mergeList.ts'
import { useIsMounted } from '../../../platform/useIsMounted.ts'
import { useReloadOnline } from '../../../platform/useReloadOnline.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { handleUnauthorized } from '../../../stores/user/handleUnauthorized.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi, useApiClient } from '../../../transport/api.tsx'
import { forgetBlogHomes } from '../../../transport/publicBlog.ts'
import { useQuestionAtEnd } from '../../useQuestionAtEnd.ts'
import { findProblem, type Problem, problemAfter, settingsOf, toHostName } from './blogForm.ts'
import { forgetBlogChanges, keepBlogChanges, markSent, withKeptChanges } from './keptBlogChanges.ts'

export interface BlogFormEvents {
  /** Called with the unsaved settings on every change. */
  onPreview?: (settings: BlogSettings) => void
  /** Called once everything is saved, also what was changed while the rest was on its way. */
  onSaved?: (record: BlogRecord) => void
}

/** Notifies the user menu, which links to the blog. */
const announce = ({ username, enabled }: BlogRecord) =>
  window.dispatchEvent(new CustomEvent('blog-profile-updated', { detail: { username, enabled } }))

/** State of the blog settings form. All settings are saved together. */
export function useBlogForm({ onPreview, onSaved }: BlogFormEvents) {
  const { t } = useTranslation()
  const { blog } = useApiClient()
  // The form shows errors itself.
  const meta = { isQuiet: true }
  const { mutateAsync: update } = useMutation({
    meta,
    mutationFn: async ({ filled, edited }: Record<'filled' | 'edited', BlogSettings>) =>
      blog.update.mutate(mergeFields(filled, edited, settingsOf(await blog.settings.query()))),
  })
  const { mutateAsync: verify } = useMutation(useApi().blog.verifyDomain.mutationOptions({ meta }))
  const [settings, setSettings] = useState<BlogSettings>()
  const [record, setRecord] = useState<BlogRecord>()
  const [domain, setDomain] = useState<BlogDomainStatus>()
  const [hasFailed, setFailed] = useState(false)
  const [isSaving, setSaving] = useState(false)
  const [isVerifying, setVerifying] = useState(false)
  const [isSaved, setSaved] = useState(false)
  const [problem, setProblem] = useState<Problem>()
  const isMounted = useIsMounted()

  const load = useCallback(async () => {
    setFailed(false)
    try {
      const [loaded, status] = await Promise.all([blog.settings.query(), blog.domainStatus.query()])
      const filled = withKeptChanges(loaded)
      setSettings(filled)
      setRecord(loaded)
      setDomain(status)
      if (isMounted.current && !isSame(filled, settingsOf(loaded))) onPreview?.(filled)
    } catch (error) {
      setFailed(true)
      // Without a session, each further attempt would fail too.
      handleUnauthorized(error)
    }
  }, [blog, onPreview, isMounted])
  useEffect(() => void load(), [load])
  useReloadOnline(hasFailed, load)
  useEffect(() => {
    if (record && settings) keepBlogChanges(settingsOf(record), settings)
  }, [record, settings])

  function change(changes: Partial<BlogSettings>) {
    if (!settings) return
    const next = { ...settings, ...changes }
    setSettings(next)
    setSaved(false)
    setProblem(undefined)
    onPreview?.(next)
  }

  function finishSaving(saved: BlogRecord) {
    setSaved(true)
    announce(saved)
  }

  function refuse(refusal: Problem) {
    setProblem(refusal)
    // The save may end after the form has closed.
    if (!isMounted.current) RootStore.Get(ToastPlugin).error(t(refusal.text))
  }

  async function save() {
    if (!settings || !record) return
    const found = findProblem(settings)
    if (found) return refuse(found)

    setProblem(undefined)
    const filled = settingsOf(record)
    if (isSame(settings, filled)) return finishSaving(record)
    setSaving(true)
    markSent(settings)
    try {
      // Not while it is typed: of "https://", each slash would go as soon as it is there.
      const customDomain = toHostName(settings.customDomain ?? '')
      const saved = await update({ filled, edited: { ...settings, customDomain } }).finally(() => {
        setSaving(false)
        markSent(undefined)
      })
      forgetBlogHomes()
      // Keeps what was typed meanwhile.
      setSettings((current = settings) => mergeFields(settings, current, settingsOf(saved)))
      setRecord(saved)
      // The effect that does it only runs while the form is open. It may have been opened again, and hold further changes.
      if (!isMounted.current) {
        const stored = settingsOf(saved)
        keepBlogChanges(stored, mergeFields(settings, withKeptChanges(record), stored))
      }
      // The settings are saved, even if the domain's status can't be loaded.
      setDomain(await blog.domainStatus.query().catch(() => domain))
      finishSaving(saved)
    } catch (error) {
      refuse(problemAfter(error))
    }
  }

  async function verifyDomain() {
    const customDomain = settings?.customDomain
    if (!customDomain || customDomain !== domain?.domain) {
      return setProblem({ field: 'customDomain', text: 'save-domain-before-verification' })
    }
    setProblem(undefined)
    setVerifying(true)
    try {
      setDomain(await verify({ domain: customDomain }))
    } catch {
      setProblem({ field: 'customDomain', text: 'cname-not-detected' })
    }
    setVerifying(false)
  }

  // What is typed during a save is kept on the device, and nothing needs to ask about it.
  const isUnsaved = !isSaving && !isSame(settings, record && settingsOf(record))
  const isDone = isSaved && !isSaving && !isUnsaved
  const finish = useEffectEvent(() => record && onSaved?.(record))
  useEffect(() => {
    if (isDone) finish()
  }, [isDone])
  useQuestionAtEnd({
    isUnsaved,
    question: 'unsaved-blog-changes-question',
    save,
    discard: forgetBlogChanges,
  })

  return {
    settings,
    record,
    domain,
    hasFailed,
    isSaving,
    isVerifying,
    isSaved: isDone,
    problem,
    load,
    change,
    save,
    verifyDomain,
  }
}

export interface BlogFormSection {
  settings: BlogSettings
  /** Set after a failed save: invalid fields are marked then, not while the user is typing. */
  problem: Problem | undefined
  change: (changes: Partial<BlogSettings>) => void
}

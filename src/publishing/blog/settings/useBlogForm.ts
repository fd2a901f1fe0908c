import { useMutation } from '@tanstack/react-query'
import { useCallback, useEffect, useState } from 'react'
import { usernamePattern } from '../../../contracts/accounts/username.ts'
import type { BlogDomainStatus, BlogRecord, BlogSettings } from '../../../contracts/publishing/blog.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi, useApiClient } from '../../../transport/api.tsx'
import { errorCode } from '../../../transport/errorCode.ts'
import { forgetBlogHomes } from '../../../transport/publicBlog.ts'
import { isUnchanged, settingsOf } from './blogForm.ts'

export interface BlogFormEvents {
  /** Called with the unsaved settings on every change. */
  onPreview?: (settings: BlogSettings) => void
  onSaved?: (record: BlogRecord) => void
}

/** Notifies the user menu, which links to the blog. */
const announce = ({ username, enabled }: BlogRecord) =>
  window.dispatchEvent(new CustomEvent('blog-profile-updated', { detail: { username, enabled } }))

/** State of the blog settings form. All settings are saved together. */
export function useBlogForm({ onPreview, onSaved }: BlogFormEvents) {
  const { t } = useTranslation()
  const { blog } = useApiClient()
  const api = useApi().blog
  // The form shows errors itself.
  const meta = { isQuiet: true }
  const { mutateAsync: update } = useMutation(api.update.mutationOptions({ meta }))
  const { mutateAsync: verify } = useMutation(api.verifyDomain.mutationOptions({ meta }))
  const [settings, setSettings] = useState<BlogSettings>()
  const [record, setRecord] = useState<BlogRecord>()
  const [domain, setDomain] = useState<BlogDomainStatus>()
  const [hasFailed, setFailed] = useState(false)
  const [busy, setBusy] = useState<'save' | 'verify'>()
  const [isSaved, setSaved] = useState(false)
  const [problem, setProblem] = useState<Problem>()

  const load = useCallback(async () => {
    setFailed(false)
    try {
      const [loaded, status] = await Promise.all([blog.settings.query(), blog.domainStatus.query()])
      setSettings(settingsOf(loaded))
      setRecord(loaded)
      setDomain(status)
    } catch {
      setFailed(true)
    }
  }, [blog])
  useEffect(() => void load(), [load])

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
    onSaved?.(saved)
  }

  async function save() {
    if (!settings || !record) return
    if (!usernamePattern.test(settings.username))
      return setProblem({ field: 'username', text: t('blog-username-requirements') })

    setProblem(undefined)
    if (isUnchanged(settings, record)) return finishSaving(record)
    setBusy('save')
    try {
      const saved = await update(settings)
      forgetBlogHomes()
      setSettings(settingsOf(saved))
      setRecord(saved)
      // The settings are saved, even if the domain's status can't be loaded.
      setDomain(await blog.domainStatus.query().catch(() => domain))
      finishSaving(saved)
    } catch (error) {
      const isTaken = errorCode(error) === 'CONFLICT'
      setProblem({ text: t(isTaken ? 'username-or-domain-in-use' : 'blog-save-failed') })
    }
    setBusy(undefined)
  }

  async function verifyDomain() {
    const customDomain = settings?.customDomain
    if (!customDomain || customDomain !== domain?.domain) {
      return setProblem({ field: 'customDomain', text: t('save-domain-before-verification') })
    }
    setProblem(undefined)
    setBusy('verify')
    try {
      setDomain(await verify({ domain: customDomain }))
    } catch {
      setProblem({ field: 'customDomain', text: t('cname-not-detected') })
    }
    setBusy(undefined)
  }

  return { settings, domain, hasFailed, busy, isSaved, problem, load, change, save, verifyDomain }
}

export interface Problem {
  /** Without one, the message stands beside the save button. */
  field?: 'username' | 'customDomain'
  text: string
}

export interface BlogFormSection {
  settings: BlogSettings
  /** Set after a failed save: invalid fields are marked then, not while the user is typing. */
  problem: Problem | undefined
  change: (changes: Partial<BlogSettings>) => void
}

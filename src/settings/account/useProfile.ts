import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { usernamePattern } from '../../contracts/accounts/username.ts'
import { mergeFields } from '../../platform/mergeFields.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { errorCode } from '../../transport/errorCode.ts'
import { authClient, useSession } from '../../transport/session/auth.ts'

interface Profile {
  name: string
  username: string
}

type Availability = 'idle' | 'checking' | 'available' | 'taken' | 'invalid' | 'failed'

const unknown: Profile = { name: '', username: '' }

const toProfile = ({ name, username }: Record<keyof Profile, string | null>): Profile => ({
  name: name ?? '',
  username: username ?? '',
})

/** State of the form for display name and user ID. */
export function useProfile() {
  const { t } = useTranslation()
  const api = useApiClient()
  const queryClient = useQueryClient()
  const { account } = useApi()
  const stored = useQuery(account.profile.queryOptions(undefined, { staleTime: 0 }))
  const saved = stored.data ? toProfile(stored.data) : unknown
  const [changes, setChanges] = useState<Partial<Profile>>({})
  const latest = useRef(changes)
  latest.current = changes
  const profile = { ...saved, ...changes }
  const { mutateAsync: updateProfile } = useMutation({
    mutationFn: async (edited: Profile) =>
      api.account.updateProfile.mutate(
        mergeFields(saved, edited, toProfile(await api.account.profile.query())),
      ),
    // The form shows the error.
    meta: { isQuiet: true },
  })
  const { refetch: refetchSession } = useSession()
  const [isSaving, setSaving] = useState(false)
  const [availability, setAvailability] = useState<Availability>('idle')
  const [message, setMessage] = useState<{ text: string; isError: boolean }>()

  function edit(change: Partial<Profile>) {
    setChanges((current) => ({ ...current, ...change }))
    setMessage(undefined)
    if (change.username !== undefined) setAvailability('idle')
  }

  async function checkUsernameAvailability(): Promise<boolean> {
    const { username } = profile
    if (!usernamePattern.test(username)) {
      setAvailability('invalid')
      return false
    }
    setAvailability('checking')
    const result = await api.account.checkUsername.query({ username }).then(
      (isFree) => (isFree ? 'available' : 'taken'),
      () => 'failed' as const,
    )
    // Another name may be in the field by now.
    if (latest.current.username === changes.username) setAvailability(result)
    return result === 'available'
  }

  async function saveProfile() {
    setMessage(undefined)
    const name = profile.name.trim()
    if (!name) return setMessage({ text: t('display-name-required'), isError: true })
    const done = { text: t('profile-saved'), isError: false }
    if (name === saved.name && profile.username === saved.username) {
      setAvailability('available')
      return setMessage(done)
    }
    setSaving(true)
    try {
      const answer = await updateProfile({ ...profile, name })
      const { error } = await authClient.updateUser({ ...answer, displayUsername: answer.username })
      if (error) throw error
      await refetchSession()
      rememberUser({ name: answer.name, nickname: answer.name })
      await queryClient.cancelQueries(account.profile.queryFilter())
      queryClient.setQueryData(account.profile.queryKey(), answer)
      // Otherwise what was typed meanwhile would look saved, and be lost with the form.
      if (latest.current === changes) {
        setChanges({})
        setAvailability('available')
        setMessage(done)
      }
      window.dispatchEvent(new CustomEvent('blog-profile-updated', { detail: { username: answer.username } }))
    } catch (error) {
      const isTaken = errorCode(error) === 'USERNAME_TAKEN'
      if (isTaken) setAvailability('taken')
      setMessage({ text: t(isTaken ? 'username-taken' : 'profile-save-failed'), isError: true })
    } finally {
      setSaving(false)
    }
  }

  return {
    profile,
    isLoading: stored.isPending,
    hasFailed: stored.isLoadingError,
    reload: stored.refetch,
    isSaving,
    availability,
    message,
    edit,
    checkUsernameAvailability,
    saveProfile,
  }
}

/** Updates the stored user, which the sidebar shows. */
export function rememberUser(change: { name?: string; nickname?: string; image?: string }) {
  const { tokenData } = RootStore.Get(UserStore)
  const { value } = tokenData
  if (value?.user) tokenData.save({ ...value, user: { ...value.user, ...change } })
}

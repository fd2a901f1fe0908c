import { useMutation } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { usernamePattern } from '../../contracts/accounts/username.ts'
import { mergeFields } from '../../platform/mergeFields.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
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
  const { mutateAsync: updateProfile } = useMutation({
    mutationFn: async (edited: Profile) =>
      api.account.updateProfile.mutate(
        mergeFields(saved, edited, toProfile(await api.account.profile.query())),
      ),
    // The form shows the error.
    meta: { isQuiet: true },
  })
  const { data: session, refetch } = useSession()
  const userId = session?.user.id
  const [profile, setProfile] = useState(unknown)
  const latest = useRef(profile)
  latest.current = profile
  const [saved, setSaved] = useState(unknown)
  const [isLoading, setLoading] = useState(true)
  const [isSaving, setSaving] = useState(false)
  const [availability, setAvailability] = useState<Availability>('idle')
  const [message, setMessage] = useState<{ text: string; isError: boolean }>()

  useEffect(() => {
    if (!userId) return
    let isCurrent = true
    setLoading(true)
    api.account.profile
      .query()
      .then((answer) => {
        if (!isCurrent) return
        const loaded = toProfile(answer)
        setProfile(loaded)
        setSaved(loaded)
      })
      .catch((error) => console.error('Failed to load the profile', error))
      .finally(() => isCurrent && setLoading(false))
    return () => {
      isCurrent = false
    }
  }, [userId, api])

  function edit(change: Partial<Profile>) {
    setProfile((current) => ({ ...current, ...change }))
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
    setAvailability((current) => (current === 'checking' ? result : current))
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
      const stored = await updateProfile({ ...profile, name })
      const { error } = await authClient.updateUser({ ...stored, displayUsername: stored.username })
      if (error) throw error
      await refetch()
      rememberUser({ name: stored.name, nickname: stored.name })
      // Otherwise what was typed meanwhile would look saved, and be lost with the form.
      if (latest.current === profile) {
        setAvailability('available')
        setMessage(done)
      }
      // Keeps what was typed meanwhile.
      setProfile((current) => mergeFields(profile, current, stored))
      setSaved(stored)
      window.dispatchEvent(new CustomEvent('blog-profile-updated', { detail: { username: stored.username } }))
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
    isLoading,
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

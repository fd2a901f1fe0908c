import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { FileUploadButton } from '../../attachments/uploads/FileUploadButton.tsx'
import { OwnAvatar } from '../../people/OwnAvatar.tsx'
import { userName } from '../../people/userName.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { authClient, useSession } from '../../transport/session/auth.ts'
import { DefaultAvatarPicker } from './DefaultAvatarPicker.tsx'
import { rememberUser } from './useProfile.ts'

export const AvatarRow = observer(function AvatarRow() {
  const { t } = useTranslation()
  const { refetch } = useSession()
  const [problem, setProblem] = useState<string>()

  async function updateAvatarImage(image: string) {
    const { error } = await authClient.updateUser({ image })
    if (error) throw error
    setProblem(undefined)
    rememberUser({ image })
    await refetch()
  }

  return (
    <div className="avatar-row">
      <FileUploadButton
        acceptImage
        label={t('upload-avatar')}
        onError={setProblem}
        onUpload={async ({ filePath }) => {
          if (!filePath) throw new Error('The upload has no path')
          await updateAvatarImage(filePath)
        }}
      >
        <OwnAvatar size={64} />
      </FileUploadButton>
      <div className="flex min-w-0 flex-col items-start gap-1">
        <bdi className="max-w-full truncate font-semibold">{userName()}</bdi>
        <span className="settings-row-hint">{t('avatar-options-description')}</span>
        <DefaultAvatarPicker currentImage={RootStore.Get(UserStore).image} onSelect={updateAvatarImage} />
        {problem && (
          <p role="alert" className="text-danger text-xs">
            {problem}
          </p>
        )}
      </div>
    </div>
  )
})

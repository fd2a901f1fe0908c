import { observer } from 'mobx-react-lite'
import { useId, useState } from 'react'
import { FileUploadButton } from '../../attachments/uploads/FileUploadButton.tsx'
import { maxFeatureImages } from '../../contracts/feedback/featureRequest.ts'
import type { UploadResult } from '../../contracts/files/upload.ts'
import { useIsMounted } from '../../platform/useIsMounted.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { nextAttempt } from '../../transport/attempts.ts'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { focusEnd } from '../../ui/controls/fields/focusEnd.ts'
import { BackAwareSelect } from '../../ui/controls/fields/Select.tsx'
import { TextArea } from '../../ui/controls/fields/TextArea.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { PanelBody, PanelFooter, PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import type { RequestDraft } from './boardState.ts'
import { categoryOptions } from './featureRequestLabels.ts'
import { useCreateFeatureRequest } from './featureRequestMutations.ts'
import { changeRequestDraft, clearRequestDraft, requestDraft } from './requestDraft.ts'

interface FeatureRequestSubmitFormProps {
  onBack: () => void
  onCreated: (id: string) => void
}

const maxImageBytes = 10 * 1024 * 1024

export const FeatureRequestSubmitForm = observer(function FeatureRequestSubmitForm({
  onBack,
  onCreated,
}: FeatureRequestSubmitFormProps) {
  const { t } = useTranslation()
  const [problem, setProblem] = useState('')
  const [isUploading, setUploading] = useState(false)
  const isMounted = useIsMounted()
  const create = useCreateFeatureRequest()
  const { attempt: lastAttempt, title, description, category, images } = requestDraft()
  // Also after a phone was turned, which opens the form anew.
  const [hadTitle] = useState(title !== '')
  const isComplete = title.trim().length >= 3 && description.trim().length >= 10

  async function publish() {
    setProblem('')
    const toasts = RootStore.Get(ToastPlugin)
    const attempt = nextAttempt(`${title}\n${description}`, lastAttempt)
    changeRequestDraft({ attempt })
    const attachmentIds = images.map(({ id }) => id)
    try {
      const { id } = await create.mutateAsync({ id: attempt.id, title, description, category, attachmentIds })
      if (isMounted.current) onCreated(id)
      else toasts.success(t('operation-success'))
    } catch {
      const failure = t('feature-request-publish-error')
      if (isMounted.current) setProblem(failure)
      else toasts.error(failure)
    }
  }

  function cancel() {
    // What is on its way may fail, and is then published from here again.
    if (!create.isPending) clearRequestDraft()
    onBack()
  }

  return (
    <>
      <div className="board-head">
        <IconButton tooltip="back" icon="tabler:chevron-left" size={20} containerSize={40} onClick={onBack} />
        <div className="min-w-0">
          <PanelHeader className="p-0">{t('feature-request-submit-title')}</PanelHeader>
          <p className="text-muted text-sm">{t('feature-request-submit-description')}</p>
        </div>
      </div>
      <PanelBody className="flex flex-col gap-4 pt-4">
        <TextField
          label={t('feature-request-title-label')}
          placeholder={t('feature-request-title-placeholder')}
          autoFocus={!hadTitle}
          maxLength={160}
          readOnly={create.isPending}
          value={title}
          onChange={({ target }) => changeRequestDraft({ title: target.value })}
        />
        <BackAwareSelect
          label={t('feature-request-category-label')}
          options={categoryOptions(t)}
          value={category}
          onValueChange={(value) => changeRequestDraft({ category: value })}
        />
        <TextArea
          ref={hadTitle ? focusEnd : undefined}
          label={t('feature-request-description-label')}
          placeholder={t('feature-request-description-placeholder')}
          rows={7}
          maxRows={14}
          maxLength={10_000}
          readOnly={create.isPending}
          value={description}
          onChange={({ target }) => changeRequestDraft({ description: target.value })}
        />
        <RequestPictures images={images} onProblem={setProblem} onUploading={setUploading} />
        {problem && (
          <p role="alert" className="text-danger text-sm">
            {problem}
          </p>
        )}
      </PanelBody>
      <PanelFooter>
        <Button onClick={cancel}>{t('cancel')}</Button>
        <AsyncButton
          variant="primary"
          isLoading={create.isPending}
          disabled={!isComplete || isUploading}
          onClick={publish}
        >
          {t('feature-request-publish')}
        </AsyncButton>
      </PanelFooter>
    </>
  )
})

interface RequestPicturesProps {
  images: RequestDraft['images']
  onProblem: (message: string) => void
  onUploading: (isUploading: boolean) => void
}

function RequestPictures({ images, onProblem, onUploading }: RequestPicturesProps) {
  const { t } = useTranslation()
  const helpId = useId()

  function add({ id, fileName = '', filePath = '' }: Partial<UploadResult>) {
    if (!id) return onProblem(t('feature-request-upload-invalid'))
    onProblem('')
    // Not those of this rendering: another picture may have arrived during the upload.
    const { images } = requestDraft()
    changeRequestDraft({ images: [...images, { id, name: fileName, url: filePath }] })
  }

  const remove = (removed: string) =>
    changeRequestDraft({ images: images.filter(({ id }) => id !== removed) })

  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-center justify-between gap-3">
        <span id={helpId} className="text-muted text-xs">
          {t('feature-request-images-help')}
        </span>
        {images.length < maxFeatureImages && (
          <FileUploadButton
            acceptImage
            maxSizeBytes={maxImageBytes}
            label={t('feature-request-upload-image')}
            onUpload={add}
            onError={onProblem}
            onBusy={onUploading}
          >
            <span className="button" data-variant="secondary" data-size="sm">
              <Icon icon="tabler:upload" width={16} />
              {t('feature-request-upload-image')}
            </span>
          </FileUploadButton>
        )}
      </div>
      {images.length > 0 && (
        <ul className="request-uploads" aria-labelledby={helpId}>
          {images.map(({ id, name, url }) => (
            <li key={id}>
              <img src={apiUrl(url)} alt={name} />
              <button
                type="button"
                className="upload-remove"
                aria-label={t('feature-request-remove-image', { name })}
                onClick={() => remove(id)}
              >
                <Icon icon="tabler:x" width={16} />
              </button>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}

import { observer } from 'mobx-react-lite'
import { type ComponentProps, useState } from 'react'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { TextArea } from '../../ui/controls/fields/TextArea.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import { PanelBody, PanelFooter, PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import {
  changeToolForm,
  changeToolPurpose,
  clearToolDraft,
  suggestTool,
  toolDraft,
  toolIdFor,
} from './toolDraft.ts'

interface CreateAiToolDialogProps extends Pick<ComponentProps<typeof BackAwareModal>, 'finalFocus'> {
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
}

const shortestPurpose = 3

/** Generates a tool with a model, which the user can edit and save. Keeps the typed text after closing. */
export const CreateAiToolDialog = observer(function CreateAiToolDialog({
  isOpen,
  onOpenChange,
  finalFocus,
}: CreateAiToolDialogProps) {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const draft = toolDraft()
  const { purpose, form } = draft
  const [pending, setPending] = useState<'generate' | 'save'>()
  const [error, setError] = useState('')

  async function attempt(step: 'generate' | 'save', act: () => Promise<void>, failure: string) {
    setError('')
    setPending(step)
    try {
      await act()
    } catch (problem) {
      setError((problem instanceof Error && problem.message) || t(failure))
    } finally {
      // A tool may be saved before its suggestion has come.
      setPending((latest) => (latest === step ? undefined : latest))
    }
  }
  const generate = () =>
    attempt(
      'generate',
      async () => suggestTool(await store.generateAiTool(purpose.trim()), draft),
      'tool-generation-failed',
    )
  const save = () =>
    attempt(
      'save',
      async () => {
        const prompt = form.prompt.trim()
        await store.createAiTool({ ...form, id: toolIdFor(prompt), name: form.name.trim(), prompt })
        onOpenChange(false)
        clearToolDraft()
      },
      'tool-saving-failed',
    )

  return (
    <BackAwareModal
      isOpen={isOpen}
      onOpenChange={onOpenChange}
      size="lg"
      finalFocus={finalFocus}
      classNames={{ wrapper: 'overlay-nested-dialog', backdrop: 'overlay-nested-backdrop' }}
    >
      <PanelHeader>{t('create-ai-tool')}</PanelHeader>
      <PanelBody className="ai-tool-dialog" inert={pending === 'save'}>
        <p className="ai-tool-lead">{t('create-ai-tool-description')}</p>
        <TextArea
          label={t('tool-purpose')}
          placeholder={t('tool-purpose-example')}
          rows={2}
          maxRows={5}
          value={purpose}
          onChange={({ target }) => changeToolPurpose(target.value)}
        />
        <AsyncButton
          isLoading={pending === 'generate'}
          disabled={purpose.trim().length < shortestPurpose}
          className="self-start"
          onClick={generate}
        >
          {t(pending === 'generate' ? 'generating' : 'generate-with-ai')}
        </AsyncButton>
        <h3 className="ai-tool-heading">{t('tool-content')}</h3>
        <TextField
          label={t('tool-name')}
          maxLength={80}
          value={form.name}
          onChange={({ target }) => changeToolForm({ name: target.value })}
        />
        <TextField
          label={t('tool-description')}
          maxLength={500}
          value={form.description}
          onChange={({ target }) => changeToolForm({ description: target.value })}
        />
        <TextArea
          label={t('tool-prompt')}
          rows={4}
          maxRows={10}
          maxLength={12_000}
          value={form.prompt}
          onChange={({ target }) => changeToolForm({ prompt: target.value })}
        />
        {error && (
          <p role="alert" className="ai-tool-error">
            {error}
          </p>
        )}
      </PanelBody>
      <PanelFooter>
        <Button variant="ghost" onClick={() => onOpenChange(false)}>
          {t('cancel')}
        </Button>
        <AsyncButton
          variant="primary"
          isLoading={pending === 'save'}
          disabled={!form.name.trim() || !form.prompt.trim()}
          onClick={save}
        >
          {t(pending === 'save' ? 'saving' : 'save-and-use')}
        </AsyncButton>
      </PanelFooter>
    </BackAwareModal>
  )
})

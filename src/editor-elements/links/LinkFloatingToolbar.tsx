import { PathApi, type SlateEditor } from 'platejs'
import { useEditorRef, useEditorSelector, useFocused, useReadOnly } from 'platejs/react'
import { useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import type { Link } from '../../editor/document.ts'
import { CaretPanel } from '../../editor/surface/CaretPanel.tsx'
import { Button } from '../../shell/controls/Button.tsx'
import { Separator } from '../../shell/controls/Separator.tsx'
import { IconlyFlatIcon } from '../../shell/icons/IconlyFlatIcon.tsx'
import { LinkForm } from './LinkForm.tsx'
import { LinkOpenButton } from './LinkOpenButton.tsx'

const linkAtCaret = (editor: SlateEditor) =>
  editor.api.isCollapsed() ? editor.api.above<Link>({ match: { type: 'a' } }) : undefined

/** Opens, changes or removes the link that the caret stands in. */
export function LinkFloatingToolbar() {
  const isReadOnly = useReadOnly()
  const entry = useEditorSelector(linkAtCaret, [], {
    equalityFn: (one, other) => one?.[0] === other?.[0] && PathApi.equals(one?.[1] ?? [], other?.[1] ?? []),
  })
  if (!entry || isReadOnly) return null
  const [link, path] = entry
  return <LinkPanel key={path.join()} link={link} />
}

function LinkPanel({ link }: { link: Link }) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const isFocused = useFocused()
  const [mode, setMode] = useState<'bar' | 'form' | 'closed'>('bar')
  useEffect(() => {
    const surface = editor.api.toDOMNode(editor)
    const dismiss = (event: KeyboardEvent) => {
      if (event.key === 'Escape') setMode('closed')
    }
    surface?.addEventListener('keydown', dismiss)
    return () => surface?.removeEventListener('keydown', dismiss)
  }, [editor])
  if (mode === 'closed' || (mode === 'bar' && !isFocused)) return null

  const keepSelection = (event: React.MouseEvent) => event.preventDefault()
  return (
    <CaretPanel anchor={() => editor.api.toDOMNode(link) ?? null} className="link-panel">
      {mode === 'form' ? (
        <LinkForm editor={editor} link={link} onClose={() => setMode('bar')} />
      ) : (
        // biome-ignore lint/a11y/noStaticElementInteractions: only keeps the caret where it is
        <div className="link-bar" onMouseDown={keepSelection}>
          <Button variant="ghost" size="sm" onClick={() => setMode('form')}>
            {t('edit-link')}
          </Button>
          <Separator orientation="vertical" />
          <LinkOpenButton editor={editor} link={link} />
          <Separator orientation="vertical" />
          <Button
            variant="ghost"
            size="icon"
            aria-label={t('unlink')}
            onClick={() => editor.tf.unwrapNodes({ match: { type: 'a' } })}
          >
            <IconlyFlatIcon name="close" width={18} />
          </Button>
        </div>
      )}
    </CaretPanel>
  )
}

import { useEditorRef } from 'platejs/react'
import { createStaticEditor } from 'platejs/static'
import { useEffect, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { EditorStatic } from '../../files/static/EditorStatic.tsx'
import { EditorStaticKit } from '../../files/static/EditorStaticKit.tsx'
import { createAnswerReader } from '../answer/readAnswer.ts'
import { knownMedia } from '../answer/withoutForeignMedia.ts'
import { AiChatPlugin } from '../chat/AiChatPlugin.ts'

interface AiResultPreviewProps {
  /** The Markdown of an answer, which may still be growing. */
  content: string
  isGrowing: boolean
}

/** Shows an answer as it would look in the note. */
export function AiResultPreview({ content, isGrowing }: AiResultPreviewProps) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const [read] = useState(() => createAnswerReader(() => knownMedia(editor)))
  const [preview] = useState(() => createStaticEditor({ plugins: EditorStaticKit }))
  // What is accepted is read from there.
  useEffect(() => {
    editor.setOption(AiChatPlugin, 'aiEditor', preview)
    return () => editor.setOption(AiChatPlugin, 'aiEditor', null)
  }, [editor, preview])
  return (
    <EditorStatic
      variant="aiChat"
      editor={preview}
      value={read(content, isGrowing)}
      role="region"
      aria-label={t('ai-editor-answer')}
      // People scroll it with the keyboard.
      tabIndex={0}
    />
  )
}

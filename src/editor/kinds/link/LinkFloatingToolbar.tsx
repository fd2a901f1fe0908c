import './link.css'
import { getLinkAttributes, safeDecodeUrl } from '@platejs/link'
import { NodeApi, PathApi, type RangeRef, type SlateEditor } from 'platejs'
import {
  type PlateEditor,
  useEditorReadOnly,
  useEditorRef,
  useEditorSelector,
  useFocused,
  usePluginOption,
} from 'platejs/react'
import { useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { Separator } from '../../../ui/controls/Separator.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import type { Link } from '../../document/document.ts'
import { CommentPlugin } from '../../marks/comments/discussionPlugins.ts'
import { SuggestionPlugin } from '../../marks/suggestions/SuggestionPlugin.ts'
import { CaretPanel } from '../../surface/CaretPanel.tsx'
import { keyCombination } from '../../surface/keyboard/keyCombination.ts'
import { focusNow } from '../../surface/renderNow.tsx'
import { NewLinkPlugin } from '../../writing/inline/newLink.ts'
import { LinkForm } from './LinkForm.tsx'
import { insertLink, updateLink } from './saveLink.ts'

/** Opens, changes or removes the link at the caret, or creates one. */
export function LinkFloatingToolbar() {
  const editor = useEditorRef()
  const isReadOnly = useEditorReadOnly()
  const isNewOpen = usePluginOption(NewLinkPlugin, 'isOpen')
  const entry = useEditorSelector(linkAtCaret, [], {
    equalityFn: (one, other) => one?.[0] === other?.[0] && PathApi.equals(one?.[1] ?? [], other?.[1] ?? []),
  })
  if (isReadOnly) return null
  if (isNewOpen) return <NewLinkPanel />
  if (!entry) return null
  const [link] = entry
  // Its path changes when blocks are inserted above, and a form that is open would be gone with the typed address.
  return <LinkPanel key={editor.api.findKey(link)?.id} link={link} />
}

const linkAtCaret = (editor: SlateEditor) =>
  editor.api.isCollapsed() ? editor.api.above<Link>({ match: { type: 'a' } }) : undefined

/** The form of a new link beside the selected text, which becomes its text. */
function NewLinkPanel() {
  const editor = useEditorRef()
  const [selection] = useState(editor.selection)
  const [text] = useState(selection ? editor.api.string(selection) : '')
  // The words move when blocks are inserted above, as happens while a long note is still being parsed.
  const words = useRef<RangeRef>(null)
  useEffect(() => {
    const ref = selection ? editor.api.rangeRef(selection, { affinity: 'inward' }) : null
    words.current = ref
    return () => void ref?.unref()
  }, [editor, selection])
  // Measured each time: once a phone was turned, the form would be out of sight.
  const getBoundingClientRect = () => {
    const range = words.current ? words.current.current : selection
    return (range && editor.api.toDOMRange(range)?.getBoundingClientRect()) ?? new DOMRect()
  }
  return (
    <CaretPanel
      anchor={{ getBoundingClientRect, contextElement: editor.api.toDOMNode(editor) }}
      side={useLinkSide()}
      className="link-panel"
    >
      <LinkForm
        editor={editor}
        address=""
        text={text}
        onSubmit={(address, text) => {
          const range = words.current?.current
          return !!range && insertLink(editor, range, address, text)
        }}
        onClose={() => editor.setOption(NewLinkPlugin, 'isOpen', false)}
      />
    </CaretPanel>
  )
}

/** The card of a comment or suggestion is below the text. */
function useLinkSide() {
  const comment = usePluginOption(CommentPlugin, 'activeId')
  const suggestion = usePluginOption(SuggestionPlugin, 'activeId')
  return comment || suggestion ? 'top' : 'bottom'
}

function LinkPanel({ link }: { link: Link }) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const isFocused = useFocused()
  const [mode, setMode] = useState<'bar' | 'focused bar' | 'form' | 'closed'>('bar')
  const bar = useRef<HTMLDivElement>(null)
  const side = useLinkSide()
  const isShown = mode !== 'closed' && (mode !== 'bar' || isFocused)
  useEffect(() => {
    const surface = editor.api.toDOMNode(editor)
    const handleKeyDown = (event: KeyboardEvent) => {
      // Keys of a combobox inside the link are its own.
      if (event.target !== surface) return
      if (isShown && consumeEscape(event)) setMode('closed')
      if (keyCombination(event) === 'mod+k') {
        event.preventDefault()
        // The global search has the same key.
        event.stopPropagation()
        setMode('form')
      }
      // Tab indents text, so the buttons are reached with the common key of toolbars.
      if (event.key !== 'F10' || !event.altKey) return
      event.preventDefault()
      flushSync(() => setMode('focused bar'))
      bar.current?.querySelector('button')?.focus()
    }
    surface?.addEventListener('keydown', handleKeyDown)
    return () => surface?.removeEventListener('keydown', handleKeyDown)
  }, [editor, isShown])
  if (!isShown) return null

  const keepSelection = (event: React.MouseEvent) => event.preventDefault()
  const handleBlur = ({ currentTarget, relatedTarget }: React.FocusEvent) => {
    if (!currentTarget.contains(relatedTarget)) setMode((mode) => (mode === 'focused bar' ? 'bar' : mode))
  }
  const handleKeyDown = ({ nativeEvent }: React.KeyboardEvent) => {
    if (!consumeEscape(nativeEvent)) return
    setMode('closed')
    focusNow(editor)
  }
  const unlink = () => {
    editor.tf.unwrapNodes({ match: { type: 'a' } })
    focusNow(editor)
  }
  const shown = NodeApi.string(link)
  return (
    <CaretPanel anchor={() => editor.api.toDOMNode(link) ?? null} side={side} className="link-panel">
      {mode === 'form' ? (
        <LinkForm
          editor={editor}
          address={safeDecodeUrl(link.url)}
          text={shown === link.url ? '' : shown}
          onSubmit={(address, text) => updateLink(editor, link, address, text)}
          onClose={() => setMode('bar')}
        />
      ) : (
        <div
          ref={bar}
          role="toolbar"
          aria-label={t('link')}
          aria-keyshortcuts="Alt+F10"
          className="link-bar"
          onMouseDown={keepSelection}
          onBlur={handleBlur}
          onKeyDown={handleKeyDown}
        >
          <Button variant="ghost" size="sm" onClick={() => setMode('form')}>
            {t('edit-link')}
          </Button>
          <Separator orientation="vertical" />
          <LinkOpenButton editor={editor} link={link} />
          <Separator orientation="vertical" />
          <Button variant="ghost" size="icon" aria-label={t('unlink')} onClick={unlink}>
            <IconlyFlatIcon name="unlink" width={18} />
          </Button>
        </div>
      )}
    </CaretPanel>
  )
}

export function LinkOpenButton({ editor, link }: { editor: PlateEditor; link: Link }) {
  const { t } = useTranslation()
  return (
    <a
      href={getLinkAttributes(editor, link).href}
      target="_blank"
      rel="noopener noreferrer"
      aria-label={t('open-link-in-new-tab')}
      className="button"
      data-variant="ghost"
      data-size="icon"
      onPointerOver={(event) => event.stopPropagation()}
    >
      <IconlyFlatIcon name="arrow-up-right" width={18} />
    </a>
  )
}

/** Handles Escape, which must not close the surrounding dialog too. Returns whether it was pressed. */
function consumeEscape(event: KeyboardEvent): boolean {
  if (event.key !== 'Escape') return false
  event.preventDefault()
  event.stopPropagation()
  return true
}

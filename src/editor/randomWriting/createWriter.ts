import type { PlateEditor } from 'platejs/react'
import { userEvent } from 'vitest/browser'
import { SuggestionPlugin } from '../marks/suggestions/SuggestionPlugin.ts'
import { isFormField } from '../surface/keyboard/isFormField.ts'
import { askAi } from './askAi.ts'
import type { Step } from './randomWriting.ts'

/** Returns a function that carries out steps in an editor. Its clipboard is not shared with tests that run meanwhile. */
export function createWriter(editor: PlateEditor, surface: Element) {
  let copied = new DataTransfer()
  let lastKeys = ''
  const init = { bubbles: true, cancelable: true }
  const dispatch = (event: Event) => document.activeElement?.dispatchEvent(event) ?? false

  const paste = (data: DataTransfer) => {
    if (data.types.length === 0) return
    if (document.activeElement && isFormField(document.activeElement)) {
      document.execCommand('insertText', false, data.getData('text/plain').replaceAll('\n', ' '))
    } else if (dispatch(new ClipboardEvent('paste', { ...init, clipboardData: data }))) {
      dispatch(new InputEvent('beforeinput', { ...init, inputType: 'insertFromPaste', dataTransfer: data }))
    }
  }

  return async (step: Step) => {
    // Letters go nowhere in the button of a formula's form, to which Tab leads, and in what opens when a toolbar or a handle
    // lies above the text and gets the click.
    if (document.activeElement?.matches('button, .block-selection, [role="menu"]')) {
      await userEvent.keyboard('{Escape}')
    }
    // Escape and Tab leave the text.
    const isLeaving = lastKeys.endsWith('{Escape}') && 'keys' in step && step.keys.startsWith('{Tab}')
    lastKeys = 'keys' in step ? step.keys : ''
    if (isLeaving) return
    if ('keys' in step) await userEvent.keyboard(step.keys)
    else if ('pause' in step) await new Promise((resolve) => setTimeout(resolve, step.pause))
    else if ('ai' in step) askAi(editor, step.ai)
    else if ('suggesting' in step) editor.setOption(SuggestionPlugin, 'isSuggesting', step.suggesting)
    else if ('click' in step) {
      const texts = surface.querySelectorAll('[data-slate-string]')
      const text = texts[Math.floor(step.click * texts.length)]
      if (text) await clickAt(text)
    } else if ('paste' in step) {
      const data = new DataTransfer()
      for (const [type, text] of Object.entries(step.paste)) data.setData(type, text)
      paste(data)
    } else if (step.clipboard === 'paste') paste(copied)
    else {
      const data = new DataTransfer()
      dispatch(new ClipboardEvent(step.clipboard, { ...init, clipboardData: data }))
      if (data.types.length > 0) copied = data
    }
  }
}

/** A floating panel may cover the element, and gets the click then. */
async function clickAt(element: Element) {
  element.scrollIntoView({ block: 'center' })
  const { x, y, width, height } = element.getBoundingClientRect()
  const body = document.body.getBoundingClientRect()
  const position = { x: x + width / 2 - body.x, y: y + height / 2 - body.y }
  await userEvent.click(document.body, { force: true, position })
}

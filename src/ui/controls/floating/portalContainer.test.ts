/*
 * Checks where findPortalContainer lets floating panels go, by writing small pages into the
 * document and comparing its answer with an expected element.
 */
import { expect, test } from 'vitest'
import { findPortalContainer } from './portalContainer.ts'

// The element with the id "it" is the expected one. The last page has none, so there the answer
// must be undefined.
test.each([
  ['the last of several dialogs', '<b role="dialog"></b><b role="dialog" id="it"></b>'],
  ['a dialog before the editor', '<b role="dialog" id="it"></b><b data-fullscreen-editor></b>'],
  ['the editor', '<b data-fullscreen-editor id="it"></b>'],
  ['no dialog hidden by a newer one', '<b role="dialog" id="it"></b><b inert><b role="dialog"></b></b>'],
  ['no dialog that is closing', '<b role="dialog" id="it"></b><b role="dialog" data-closed></b>'],
  ['no popover', '<b role="dialog" id="it"></b><b class="overlay-floating"><b role="dialog"></b></b>'],
  ['no guide', '<b role="dialog" id="it"></b><b class="guide-layer"><b role="dialog"></b></b>'],
  ['nothing', '<b role="dialog" aria-hidden="true"></b>'],
])('floating panels are rendered in %s', (_name, page) => {
  document.body.innerHTML = page
  // querySelector gives null for no match, which toBe would tell apart from undefined.
  expect(findPortalContainer()).toBe(document.querySelector('#it') ?? undefined)
})

/**
 * Lets people choose files. The input belongs to no component: when a phone is turned meanwhile, the one that asked may have
 * unmounted, and the files would be lost.
 */
export function pickFiles(onPicked: (files: File[]) => void, accept = '') {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', multiple: true, hidden: true, accept })
  input.onchange = () => {
    input.remove()
    onPicked([...(input.files ?? [])])
  }
  input.oncancel = () => input.remove()
  // Safari may forget one that is not in the page.
  document.body.append(input)
  input.click()
}

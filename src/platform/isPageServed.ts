/**
 * Whether a reload would bring the page back. During an outage, it would leave the browser's own error page. Asks for the
 * start page, since content blockers refuse addresses such as "/analytics".
 */
export const isPageServed = () =>
  fetch('/', { method: 'HEAD', signal: AbortSignal.timeout(2000) }).then(
    ({ ok }) => ok,
    () => false,
  )

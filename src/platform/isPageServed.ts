/** Whether a reload would bring the page back. During an outage, it would leave the browser's own error page. */
export const isPageServed = () =>
  fetch(window.location.href, { method: 'HEAD', signal: AbortSignal.timeout(2000) }).then(
    ({ ok }) => ok,
    () => false,
  )

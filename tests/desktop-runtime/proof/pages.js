/*
 * Answers a `proof:` request by its path: a redirect, a thrown error, a download, an endless
 * stream, or else one small page that writes the news it hears into its `output` element.
 */
import { app } from 'electron'

const PAGE = `<title>Proof</title><body style="background:blue;height:200px" ondragover="return false" ondrop="return false">
  <output></output><script>proof.hear((news) => { document.querySelector('output').textContent = news })</script>`

export function answer(request) {
  const { pathname } = new URL(request.url)
  if (pathname === '/moved') return Response.redirect('proof://app/arrived')
  if (pathname === '/broken') throw new Error('No answer.')
  if (pathname === '/file')
    return new Response('a;b', { headers: { 'content-disposition': 'attachment; filename=a.csv' } })
  if (pathname !== '/stream') return new Response(PAGE, { headers: { 'content-type': 'text/html' } })
  // The response never ends, so its first piece arrives only if streaming works.
  const start = (stream) => stream.enqueue(Buffer.from(request.initiatorOrigin))
  // Tells listeners on `app` that the reader has gone, and whether the request's signal had fired
  // by then.
  return new Response(new ReadableStream({ start, cancel: () => app.emit('stream-cancelled', request.signal.aborted) }))
}

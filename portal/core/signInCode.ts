/**
 * The short code that a program and the browser page of its sign-in both show. Somebody who was sent the link
 * of another person's sign-in has no program showing it.
 */
export async function signInCode(codeChallenge: string): Promise<string> {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(codeChallenge))
  return Array.from(new Uint8Array(digest, 0, 3), (byte) => byte.toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase()
}

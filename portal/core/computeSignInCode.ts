/**
 * Returns the short code that a program and the browser's sign-in page both show. The user must compare the two. A user
 * who was lured to an attacker's sign-in link has no program that shows the same code.
 */
export async function computeSignInCode(codeChallenge: string): Promise<string> {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(codeChallenge))
  return Array.from(new Uint8Array(digest, 0, 3), (byte) => byte.toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase()
}

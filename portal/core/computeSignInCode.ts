/**
 * Returns the short code that a program and its sign-in page in the browser both show. If an attacker sends somebody
 * the link of their own sign-in, that person has no program that shows the code.
 */
export async function computeSignInCode(codeChallenge: string): Promise<string> {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(codeChallenge))
  return Array.from(new Uint8Array(digest, 0, 3), (byte) => byte.toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase()
}

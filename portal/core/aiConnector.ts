// How an external AI program connects to the company's data. Used by the account settings and the public guide.

const SERVER_NAME = 'brivok'

export const CONNECTOR_GUIDE_PATH = '/conectores/chatgpt-claude/'

export const buildConnectorUrl = (origin: string) => `${origin}/mcp`

/**
 * Reads the URLs of the AI programs from the build's environment. `vite.config.ts` passes these three variables to the
 * portal.
 */
export function readAiAppUrls(environment: Record<string, string | undefined>) {
  return {
    claudeSettings: environment.BRIVOK_CLAUDE_SETTINGS_URL?.trim() || 'https://claude.ai/settings/connectors',
    chatgptSettings: environment.BRIVOK_CHATGPT_SETTINGS_URL?.trim() || 'https://chatgpt.com/#settings/Connectors',
    cursorAuthority: environment.BRIVOK_CURSOR_AUTHORITY?.trim() || 'anysphere.cursor-deeplink',
  }
}

/** Returns two links and a command, each of which adds the connector to one editor. */
export function createEditorInstallLinks(url: string, cursorAuthority: string) {
  return {
    cursor: `cursor://${cursorAuthority}/mcp/install?name=${SERVER_NAME}&config=${btoa(JSON.stringify({ url }))}`,
    vscode: `vscode:mcp/install?${encodeURIComponent(JSON.stringify({ name: SERVER_NAME, type: 'http', url }))}`,
    command: `claude mcp add --transport http ${SERVER_NAME} ${url}`,
  }
}

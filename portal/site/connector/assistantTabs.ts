/*
 * Renders the setup instructions for each group of assistants as an accessible set of tabs. The
 * connector address and the settings flow into one function per group, whose markup becomes the
 * steps of an entry in a list. That list is then mapped twice, once to tab buttons and once to
 * panels, so both come out in the same order with matching ids. The server marks the first tab as
 * selected, and a script in the browser handles later changes.
 */
import { html } from 'hono/html'
import { createEditorInstallLinks } from '#core/aiConnector.ts'
import type { Markup } from '../sitePage.ts'
import type { SiteSettings } from '../siteSettings.ts'

/**
 * The id is the stem of the element ids: "dev" gives the tab "t-dev" and the panel "p-dev". It has
 * to be unique and fit for use in an id and a URL fragment.
 */
type Assistant = { id: string; label: string; steps: Markup }

/**
 * The text appears twice, once to read and once in the data attribute that the click handler
 * copies from. The template escapes both. The live region lets screen readers announce the label
 * when the script changes it to confirm the copy.
 */
export const renderCopyBox = (text: string, label: string) =>
  html`<div class="copy"><code>${text}</code><button type="button" class="button" aria-live="polite" data-copiar="${text}">${label}</button></div>`

/**
 * The link opens a new tab, and noopener denies that page a handle on this one.
 */
const renderExternalLink = (url: string, label: string) =>
  html`<a class="button" href="${url}" target="_blank" rel="noopener">${label}</a>`

const renderClaudeSteps = (connectorUrl: string, settingsPage: string) => html`<ol>
    <li>Abrí la configuración de conectores de Claude.<br />${renderExternalLink(settingsPage, 'Abrir conectores de Claude')}</li>
    <li>Elegí <b>Agregar conector personalizado</b>, ponele de nombre <b>BRIVOK</b> y pegá <code>${connectorUrl}</code>.</li>
    <li>Elegí <b>Conectar</b>, ingresá con tu cuenta de BRIVOK, elegí la empresa y aprobá.</li>
    <li>
      En un chat nuevo, activá BRIVOK desde el botón de herramientas y preguntá:
      <q>¿Qué liquidaciones de tarjeta no entraron al banco este mes?</q>
    </li>
  </ol>
  <p class="note">
    En las ediciones de Claude para equipos y empresas, un administrador lo agrega una sola vez y después cada persona se
    conecta con su propia cuenta.
  </p>`

const renderChatgptSteps = (connectorUrl: string, settingsPage: string) => html`<ol>
    <li>
      Entrá a <b>Ajustes → Apps y conectores → Avanzado</b> y activá el <b>Modo desarrollador</b>.<br />
      ${renderExternalLink(settingsPage, 'Abrir ajustes de ChatGPT')}
    </li>
    <li>
      Elegí <b>Crear</b>, ponele de nombre <b>BRIVOK</b>, pegá <code>${connectorUrl}</code> como dirección del servidor MCP y
      elegí la autenticación <b>OAuth</b>.
    </li>
    <li>Ingresá con tu cuenta de BRIVOK, elegí la empresa y aprobá.</li>
    <li>
      En un chat nuevo, elegí BRIVOK con el botón <b>+</b> y preguntá:
      <q>¿Cuánto me retuvieron de Ingresos Brutos en octubre, por provincia?</q>
    </li>
  </ol>
  <p class="note">En las ediciones de ChatGPT para negocios y empresas, el modo desarrollador lo activa quien administra el espacio de trabajo.</p>`

/**
 * The install links and the command come from one call with the same address, so the editors can't
 * end up with different ones. Two of them are link targets, while the command goes into a copy box
 * to be run in a terminal.
 */
function renderEditorSteps(url: string, cursorAuthority: string) {
  const { cursor, vscode, command } = createEditorInstallLinks(url, cursorAuthority)
  return html`<h3>Cursor</h3>
    <p><a class="button" href="${cursor}">Agregar a Cursor</a></p>
    <h3>VS Code, con Copilot en modo agente</h3>
    <p><a class="button" href="${vscode}">Agregar a VS Code</a></p>
    <h3>Claude Code</h3>
    ${renderCopyBox(command, 'Copiar comando')}
    <p>Después ejecutá <code>/mcp</code> para ingresar con tu cuenta.</p>`
}

/**
 * The settings sample is built with JSON.stringify, so the address is quoted correctly, and the
 * indent of 2 keeps it readable inside the pre element. The template escapes the quotes, which the
 * browser shows as plain quotes again.
 */
const renderOtherSteps = (connectorUrl: string) => html`<h3>Microsoft Copilot Studio</h3>
  <p>
    En tu agente, entrá a <b>Herramientas → Agregar herramienta → Nuevo → Model Context Protocol</b>, pegá
    <code>${connectorUrl}</code> y elegí la autenticación <b>OAuth 2.0 → Descubrimiento dinámico</b>.
  </p>
  <h3>Gemini CLI</h3>
  <p>Agregá esto a <code>~/.gemini/settings.json</code>:</p>
  <pre><code>${JSON.stringify({ mcpServers: { brivok: { httpUrl: connectorUrl } } }, null, 2)}</code></pre>
  <p>Después ejecutá <code>/mcp auth brivok</code>.</p>`

/**
 * Only the selected tab is in the Tab key order; the arrow keys reach the others. String() is
 * needed because the template leaves out a bare false, while aria-selected needs the word. For
 * index 0 the result is "true" and 0, for the rest "false" and -1.
 */
const renderTab = ({ id, label }: Assistant, index: number) =>
  html`<button type="button" role="tab" id="t-${id}" aria-controls="p-${id}" aria-selected="${String(index === 0)}" tabindex="${index ? -1 : 0}">${label}</button>`

/**
 * All panels except the first start hidden, in step with the tab that starts as selected.
 */
const renderPanel = ({ id, steps }: Assistant, index: number) =>
  html`<div class="card" role="tabpanel" id="p-${id}" aria-labelledby="t-${id}" tabindex="0" ${index ? 'hidden' : ''}>${steps}</div>`

/**
 * The order of the list decides which tab opens first. The ids also appear in the page address
 * after a choice, so renaming "dev" would make saved links that end in #dev open the first tab
 * instead.
 */
export function renderAssistantTabs(connectorUrl: string, settings: SiteSettings) {
  const assistants: Assistant[] = [
    { id: 'claude', label: 'Claude', steps: renderClaudeSteps(connectorUrl, settings.claudeSettings) },
    { id: 'chatgpt', label: 'ChatGPT', steps: renderChatgptSteps(connectorUrl, settings.chatgptSettings) },
    {
      id: 'dev',
      label: 'Cursor, VS Code y Claude Code',
      steps: renderEditorSteps(connectorUrl, settings.cursorAuthority),
    },
    { id: 'otros', label: 'Copilot y Gemini', steps: renderOtherSteps(connectorUrl) },
  ]
  return html`<div role="tablist" aria-label="Asistentes">${assistants.map(renderTab)}</div>${assistants.map(renderPanel)}`
}

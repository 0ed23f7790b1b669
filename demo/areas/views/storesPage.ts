/** A page as the agent would write it. It uses every message of `BRIDGE`. */
export const STORES_PAGE = `
<style>
  * { box-sizing: border-box; margin: 0 }
  html { overflow: hidden }
  body { padding: 16px 18px; border: 1px solid var(--color-line); border-radius: 16px; background: var(--color-surface);
    color: var(--color-ink); font: 500 13px/20px Manrope, system-ui, sans-serif }
  h1 { font-size: 14px; font-weight: 600 }
  p { color: var(--color-muted); font-size: 12.5px }
  label { display: grid; grid-template-columns: auto 1fr auto; gap: 4px 10px; align-items: center; margin-top: 12px; cursor: pointer }
  input { accent-color: var(--color-accent) }
  b { font-weight: 600; font-variant-numeric: tabular-nums }
  i { grid-column: 2 / 4; height: 6px; border-radius: 3px; background: var(--color-accent); opacity: .35 }
  :checked ~ i { opacity: 1 }
  footer { display: flex; flex-wrap: wrap; gap: 8px; margin-top: 18px }
  button { height: 32px; padding: 0 12px; border: 1px solid var(--color-line); border-radius: 8px; background: none;
    color: inherit; font: inherit; cursor: pointer }
  button:hover { background: var(--color-soft) }
  :focus-visible { outline: 2px solid var(--color-accent); outline-offset: 1px }
</style>
<main>
  <h1></h1>
  <p></p>
  <div id="stores"></div>
  <template><label><input type="checkbox" /><span></span><b></b><i></i></label></template>
  <footer>
    <button id="ask">Ver por día</button>
    <button id="copy">Copiar</button>
    <button id="save">Descargar</button>
    <button id="refresh">Actualizar</button>
  </footer>
</main>
<script>
  const find = (selector) => document.querySelector(selector)
  const pesos = new Intl.NumberFormat('es-AR', { style: 'currency', currency: 'ARS' }).format
  const followed = () => [...document.querySelectorAll(':checked')].map((box) => box.value)
  find('h1').textContent = VIEW.title
  find('p').textContent = VIEW.rows.length ? 'Ventas con tarjeta. Marcá las que querés tener a mano.' : 'No hubo ventas en este período.'

  for (const { nombre, importe } of VIEW.rows) {
    const row = find('template').content.cloneNode(true)
    const [box, name, amount, bar] = row.firstChild.children
    box.value = name.textContent = nombre
    amount.textContent = pesos(importe)
    bar.style.width = (100 * importe) / VIEW.rows[0].importe + '%'
    box.onchange = () => {
      send('state-save', { state: { followed: followed() } })
      send('toast', { message: (box.checked ? 'Seguís a ' : 'Ya no seguís a ') + nombre, tone: 'ok' })
    }
    find('#stores').append(row)
  }

  addEventListener('message', ({ source, data }) => {
    if (source !== parent || data.type !== 'brivok-vista-state') return
    for (const box of document.querySelectorAll('input')) box.checked = (data.state.followed ?? []).includes(box.value)
  })

  const table = (separator) => [['Sucursal', 'Importe'], ...VIEW.rows.map((row) => [row.nombre, String(row.importe).replace('.', ',')])]
    .map((cells) => cells.join(separator)).join('\\r\\n')
  find('#ask').onclick = () => send('ask', { prompt: 'Graficá las ventas por día.' })
  find('#copy').onclick = () => send('copy', { text: table('\\t') })
  find('#save').onclick = () => send('download', { content: '\\ufeff' + table(';'), filename: 'sucursales.csv', mime: 'text/csv' })
  find('#refresh').onclick = () => send('refresh')
</script>`

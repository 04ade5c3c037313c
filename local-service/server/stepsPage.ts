/** The app in a phone's frame, and beside it the walker who makes its steps. */
export const stepsPage = (stepsToday: number) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>走路</title>
<style>
  * { box-sizing: border-box }
  body { margin: 0; min-height: 100vh; display: flex; flex-wrap: wrap; gap: 40px; align-items: center;
         justify-content: center; padding: 24px; background: #eee9fb; color: #513275;
         font-family: system-ui, "Noto Sans SC", sans-serif }
  iframe { width: 393px; height: min(852px, 94vh); border: 10px solid #2b2450; border-radius: 44px; background: #ddf2f4 }
  main { width: 240px }
  p { margin: 0; font-size: 15px }
  output { display: block; margin: 4px 0 20px; font-size: 44px; font-weight: 700; font-variant-numeric: tabular-nums }
  button { width: 100%; height: 52px; margin-bottom: 12px; border: 0; border-radius: 16px; font: inherit; font-size: 17px;
           font-weight: 600; color: #513275; background: #ffe95b }
</style>
<iframe title="沐禾"></iframe>
<main>
  <p>手机今天数到</p>
  <output></output>
  <button data-steps="500">+500 步</button>
  <button data-steps="3000">+3000 步</button>
</main>
<script>
  const phone = document.querySelector('iframe')
  const app = new URL(new URLSearchParams(location.search).get('app') ?? '/', location.href)
  const today = () => new Date(Date.now() + 8 * 3600000).toISOString().slice(0, 10)
  let walk = { date: today(), steps: ${stepsToday} }

  const go = steps => {
    if (walk.date !== today()) walk = { date: today(), steps: 0 }
    walk.steps += steps
    document.querySelector('output').textContent = walk.steps
    phone.contentWindow.postMessage({ muheSteps: walk }, app.origin)
  }

  phone.onload = () => go(0)
  if (app.protocol.startsWith('http')) phone.src = app
  for (const button of document.querySelectorAll('button')) button.onclick = () => go(Number(button.dataset.steps))
</script>
</html>`

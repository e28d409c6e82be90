// A tap on a code copies it.
const copied = document.getElementById('copied')
let timer

addEventListener('click', async ({ target }) => {
  if (!target.matches('.code')) return
  await navigator.clipboard.writeText(target.textContent)
  copied.textContent = `Đã chép ${target.textContent}`
  clearTimeout(timer)
  timer = setTimeout(() => (copied.textContent = ''), 2000)
})

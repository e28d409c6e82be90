// Written so that any browser can read it: where one can't read the app's own scripts, the page tells what to do.
var canNotRun = document.getElementById('can-not-run')
canNotRun.hidden = 'noModule' in document.createElement('script')
addEventListener('error', function (event) {
  if (/SyntaxError/.test(event.message)) canNotRun.hidden = false
})

// Written so that any browser can read it: where one can't read the app's own scripts, the page tells what to do.
var canNotRun = document.getElementById('can-not-run')
canNotRun.hidden = 'noModule' in document.createElement('script')
addEventListener('error', function (event) {
  if (/SyntaxError/.test(event.message)) canNotRun.hidden = false
})

// The router looks for this entry. Where there is none, the browser reads the app's first script a second time, for the
// error that is caught then, and a slow phone shows its first page later.
sessionStorage['vue-router:scroll'] = sessionStorage['vue-router:scroll'] || '{}'

// Says what to update where the app itself can't be read. It is loaded as it stands, so any browser understands it.
if (!window.CSS || !CSS.supports('aspect-ratio', '1'))
  document.getElementById('launch').innerHTML =
    '<p>系统的网页组件版本过低，无法打开。<br>安卓手机请在应用市场更新“Android System WebView”和“Chrome”，苹果手机请更新系统；在电脑上请更新浏览器。</p>'

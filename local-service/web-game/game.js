/**
 * Runs a canvas game in which things fall and a basket that follows the pointer catches them. Live
 * events are listed on the page and turned into falling things by `drop`, which adds them to
 * `falling`; the `frame` loop moves, scores, draws and removes them. Positions are in CSS pixels,
 * and only the canvas's own size is multiplied by the device's pixel ratio.
 */
const canvas = document.querySelector('canvas');
const score = document.querySelector('.score strong');
const context = canvas.getContext('2d');
const falling = [];
const basket = { x: innerWidth / 2, width: 140 };
let caught = 0;

function drop(name, worth, hue) {
  // Grows with the worth up to 50: a worth of 1 gives 19, and 12 or more gives 50.
  const radius = 16 + Math.min(34, worth * 3);
  falling.push({
    name,
    worth,
    hue,
    radius,
    x: radius + Math.random() * (innerWidth - radius * 2),
    y: -radius,
    speed: 120 + Math.random() * 90,
  });
}

const events = document.querySelector('.events');
const LISTED_EVENTS = 300;

/** Everything that the game is told, in its order. */
function list(event) {
  const { type, username, giftName, count, amount } = event;
  const entry = document.createElement('li');
  // A count of 5 and an amount of 10 give "Rose ×5 (10)"; a count of 1 and an amount of 0 are left
  // out.
  const gift = `${giftName}${count > 1 ? ` ×${count}` : ''}${amount ? ` (${amount})` : ''}`;
  const name = document.createElement('strong');
  name.textContent = username;
  entry.append(name, type === 'follow' ? ' follows you' : ` sent ${gift}`);
  entry.dataset.event = JSON.stringify(event);
  events.append(entry);
  if (events.childElementCount > LISTED_EVENTS) events.firstElementChild.remove();
}

// Gifts arrive through the window that hosts the game; without one, a few things fall by themselves.
const hueOf = (text) => [...text].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 360, 7);
globalThis.brellinBridge?.onLiveEvent((event) => {
  list(event);
  if (event.type === 'follow') basket.width = Math.min(360, basket.width + 16);
  // A count of 500 drops 60 things, the last one after 3.54 seconds.
  const times = Math.min(event.count ?? 1, 60);
  for (let index = 0; index < times; index++) {
    setTimeout(drop, index * 60, event.username, event.amount ?? 1, hueOf(event.giftName ?? event.username));
  }
});
setInterval(() => {
  if (falling.length < 2) drop('', 1, Math.random() * 360);
}, 2500);

addEventListener('pointermove', (event) => {
  basket.x = event.clientX;
});

function resize() {
  basket.x = innerWidth / 2;
  // Setting the size also resets the context's state, which is why `frame` sets the transform and
  // font anew each time.
  canvas.width = innerWidth * devicePixelRatio;
  canvas.height = innerHeight * devicePixelRatio;
}
addEventListener('resize', resize);
resize();

function drawFruit({ x, y, radius, hue, name }) {
  const fill = context.createRadialGradient(x - radius * 0.4, y - radius * 0.4, radius * 0.1, x, y, radius);
  fill.addColorStop(0, `hsl(${hue} 80% 76%)`);
  fill.addColorStop(1, `hsl(${hue} 65% 46%)`);
  context.fillStyle = fill;
  context.beginPath();
  context.arc(x, y, radius, 0, Math.PI * 2);
  context.fill();
  context.fillStyle = '#f3f4f6';
  context.fillText(name, x, y - radius - 8);
}

let before = performance.now();
function frame(now) {
  // The cap keeps a pause, as in a hidden tab, from becoming one big step: at the top speed of 210
  // a thing moves at most 10.5 pixels per frame, so it can't jump over the 36 pixels in which it
  // is caught.
  const seconds = Math.min(0.05, (now - before) / 1000);
  before = now;
  context.setTransform(devicePixelRatio, 0, 0, devicePixelRatio, 0, 0);
  context.clearRect(0, 0, innerWidth, innerHeight);
  context.textAlign = 'center';
  context.font = '600 14px system-ui, sans-serif';

  const floor = innerHeight - 96;
  // Loops over a copy, because removing from `falling` during the loop would skip the next one.
  for (const fruit of [...falling]) {
    fruit.y += fruit.speed * seconds;
    const inBasket = Math.abs(fruit.x - basket.x) < basket.width / 2 && Math.abs(fruit.y - floor) < 18;
    if (inBasket) caught += fruit.worth;
    if (inBasket || fruit.y > innerHeight + fruit.radius) falling.splice(falling.indexOf(fruit), 1);
    else drawFruit(fruit);
  }
  score.textContent = String(Math.round(caught * 10) / 10);

  context.fillStyle = '#d8a25e';
  context.beginPath();
  context.roundRect(basket.x - basket.width / 2, floor, basket.width, 38, [6, 6, 20, 20]);
  context.fill();
  requestAnimationFrame(frame);
}
requestAnimationFrame(frame);

# Sourced by what builds or tests in this tree: one at a time. File descriptor 9 holds the lock, on the tree's folder.
# Whatever is started from here inherits it. So a build within a check has its turn already, and the next check also waits
# for what a killed one has left running.
[ /dev/fd/9 -ef . ] || exec 9<.
flock --nonblock 9 || {
  echo "waiting for another build or check in this tree ..." >&2
  flock 9
}
